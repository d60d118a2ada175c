/*
 * Lists relatedObjects, a vector of object references, for the class.
 */
#include "world/RelatedObjects.h"

CLASS(RelatedObjects, Component, relatedObjects);
