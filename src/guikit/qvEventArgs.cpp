#include "guikit/qvEventArgs.h"

#include "guikit/qvControl.h"
#include "guikit/qvTouchInfo.h"

CLASS(qvControlEventArgs, Object);
CLASS(qvFocusEventArgs, qvControlEventArgs);
CLASS(qvDragEventArgs, qvControlEventArgs);
CLASS(qvKeyEventArgs, qvControlEventArgs);
CLASS(qvMouseEventArgs, qvControlEventArgs);
CLASS(qvTouchEventArgs, qvMouseEventArgs);

std::string qvKeyEventArgs::ToString() const { return NotBuiltYet(); }

qvTouchEventArgs::qvTouchEventArgs(qvControl* source, qvTouchInfo* touch, const ::Ray& ray) : qvMouseEventArgs(source) {
    NotBuiltYet();
}

qvTouchEventArgs::qvTouchEventArgs(qvControl* source, std::vector<Ref<qvTouchInfo>> touches, const ::Ray& ray)
    : qvMouseEventArgs(source) {
    NotBuiltYet();
}
