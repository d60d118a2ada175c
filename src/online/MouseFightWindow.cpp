#include "online/MouseFightWindow.h"

CLASS(MouseFightWindow, UIWindowBase);

bool MouseFightWindow::GetBtnIsClickForEnum(PunchoutPlayerControllerAction action) const { return NotBuiltYet(); }
void MouseFightWindow::SetCanvasGroupAlpha(float value) { NotBuiltYet(); }
