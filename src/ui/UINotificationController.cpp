#include "ui/UINotificationController.h"

#include "guikit/qvPanel.h"

CLASS(UINotificationController, Component, notificationObjectSprite, notificationSynergySprite, ObjectBoxSprite,
      CrosshairSprite, StickerSprite, BoxSprite, NameLabel, DescriptionLabel, CenterLabel, SilverAnimClip, GoldAnimClip,
      PurpleAnimClip, SynergyTransformClip, SynergyBoxTransformClip, SynergyCrosshairTransformClip, clickBtn,
      EnglishFont, OtherLanguageFont);

void UINotificationController::Initialize() { NotBuiltYet(); }
void UINotificationController::DoNotification(EncounterTrackable* trackable, bool onlyIfSynergy) { NotBuiltYet(); }
void UINotificationController::DoCustomNotification(const std::string& header, const std::string& description,
                                                    spkSpriteCollectionData* collection, int spriteId,
                                                    NotificationColor notifyColor, bool allowQueueing,
                                                    bool forceSingleLine) {
    NotBuiltYet();
}
void UINotificationController::AttemptSynergyAttachment(AdvancedSynergyEntry* e) { NotBuiltYet(); }
void UINotificationController::ForceHide() { NotBuiltYet(); }
void UINotificationController::ForceToFront() { NotBuiltYet(); }
