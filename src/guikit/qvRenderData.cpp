#include "guikit/qvRenderData.h"

#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"

CLASS(qvRenderData, Object);

Ref<qvRenderData> qvRenderData::Obtain() { return NotBuiltYet(); }
void qvRenderData::Release() { NotBuiltYet(); }
void qvRenderData::Clear() { NotBuiltYet(); }
void qvRenderData::EnsureCapacity(int capacity) { NotBuiltYet(); }
bool qvRenderData::IsValid() const { return NotBuiltYet(); }
void qvRenderData::Merge(const qvRenderData* buffer, bool transformVertices) { NotBuiltYet(); }
void qvRenderData::ApplyTransform(const Matrix4& matrix) { NotBuiltYet(); }
