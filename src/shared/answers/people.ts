export interface EnrolmentPreview {
  todo: 'EnrolmentPreview'
}
export interface Family {
  todo: 'Family'
}
export interface SearchHit {
  todo: 'SearchHit'
}
export interface SimilarPeople {
  todo: 'SimilarPeople'
}
