#include "ui/DezavazovivBookmarkController.h"

CLASS(DezavazovivBookmarkController, Component, AppearClip, SelectSpriteName, SelectClip, DeselectSelectedSpriteName,
      TargetNewPageLeft, LeftPageType, TargetNewPageRight, RightPageType);

void DezavazovivBookmarkController::SetIsCurrentPage(bool value) { NotBuiltYet(); }
bool DezavazovivBookmarkController::IsFocused() const { return NotBuiltYet(); }
void DezavazovivBookmarkController::ForceFocus() { NotBuiltYet(); }
