#include "guikit/qvGUICamera.h"

CLASS(qvGUICamera, Component, cameraPositionOffset, MaintainCameraAspect, ForceToSixteenNine, ForceNoHalfPixelOffset);
