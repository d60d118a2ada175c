/*
 * Lists the portal's side, normal, camera and picture settings for the class; pairedPortal, the
 * link itself, stays off the list.
 */
#include "world/PortalGunPortalController.h"

CLASS(PortalGunPortalController, OrvikBehaviour, IsAlternatePortal, PortalNormal, FacewallCamera, PortalRenderer,
      FacewallMaskTexture, PixelWidth, PixelHeight);

void PortalGunPortalController::BecomeLinkedTo(PortalGunPortalController* otherPortal) { NotBuiltYet(); }
void PortalGunPortalController::BecomeUnlinked() { NotBuiltYet(); }
