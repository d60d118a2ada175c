#include "guikit/qvInputManager.h"

#include "engine/gfx/Camera.h"

CLASS(qvInputManager, Component, renderCamera, useTouch, useMouse, retainFocus, hoverStartDelay,
      hoverNotificationFrequency);

void qvInputManager::SetRenderCamera(Camera* value) { renderCamera = value; }
