#include "guikit/qvFontRendererBase.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvVectorExtensions.h"

CLASS(qvFontRendererBase, Object);

void qvFontRendererBase::PlaceIn(const qvControl* control, const std::string& text, const qvRectOffset& padding,
                                 qvVerticalAlignment alignment) {
    PixelRatio = control->PixelsToUnits();
    Vector3 corner = TransformToUpperLeft(control->pivot, control->size) + Vector3(padding.left, -padding.top);
    VectorOffset = Quantize(corner * PixelRatio, PixelRatio);
    if (alignment == qvVerticalAlignment::Top) return;
    float free = control->size.y - static_cast<float>(padding.vertical()) - MeasureString(text).y;
    if (free > 0) VectorOffset.y -= PixelRatio * free * (alignment == qvVerticalAlignment::Bottom ? 1 : 0.5f);
}

float qvFontRendererBase::ScaleOf(const qvControl* control, qvTextScaleMode mode, float firstHeight) {
    qvGUIManager* manager = control->GetManager();
    if (mode == qvTextScaleMode::ScreenResolution && manager)
        return manager->GetScreenSize().y / static_cast<float>(manager->fixedHeight);
    return mode == qvTextScaleMode::ControlSize && firstHeight > 0 ? control->size.y / firstHeight : 1;
}
