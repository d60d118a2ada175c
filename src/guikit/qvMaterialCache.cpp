#include "guikit/qvMaterialCache.h"

Material* qvMaterialCache::Lookup(Material* baseMaterial) { return NotBuiltYet(); }
void qvMaterialCache::ForceUpdate(Material* baseMaterial) { NotBuiltYet(); }
void qvMaterialCache::Reset() { NotBuiltYet(); }
void qvMaterialCache::Clear() { NotBuiltYet(); }
