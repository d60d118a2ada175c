#pragma once
#include "engine/Core.h"

class AdvancedSynergyEntry;
class EncounterTrackable;
class qvButton;
class qvFontBase;
class qvLabel;
class qvPanel;
class qvSprite;
class qvAnimationClip;
class spkBaseSprite;
class spkSpriteCollectionData;

ENUM(UINotificationControllerNotificationColor, SILVER = 0, GOLD = 1, PURPLE = 2);

// The banner that names what a player has found. Notifications wait for each other.
class UINotificationController : public Component {
public:
    using NotificationColor = UINotificationControllerNotificationColor;

    Ref<spkBaseSprite> notificationObjectSprite;
    Ref<spkBaseSprite> notificationSynergySprite;
    Ref<qvSprite> ObjectBoxSprite;
    Ref<qvSprite> CrosshairSprite;
    Ref<qvSprite> StickerSprite;
    Ref<qvSprite> BoxSprite;
    Ref<qvLabel> NameLabel;
    Ref<qvLabel> DescriptionLabel;
    Ref<qvLabel> CenterLabel;
    Ref<qvAnimationClip> SilverAnimClip;
    Ref<qvAnimationClip> GoldAnimClip;
    Ref<qvAnimationClip> PurpleAnimClip;
    Ref<qvAnimationClip> SynergyTransformClip;
    Ref<qvAnimationClip> SynergyBoxTransformClip;
    Ref<qvAnimationClip> SynergyCrosshairTransformClip;
    Ref<qvButton> clickBtn;
    Ref<qvFontBase> EnglishFont;
    Ref<qvFontBase> OtherLanguageFont;
    bool m_doingNotification = false;

    void Initialize();
    // With onlyIfSynergy, only when it completes one.
    void DoNotification(EncounterTrackable* trackable, bool onlyIfSynergy = false);
    // Without a sprite the collection is null and the id -1.
    void DoCustomNotification(const std::string& header, const std::string& description,
                              spkSpriteCollectionData* collection, int spriteId,
                              NotificationColor notifyColor = NotificationColor::SILVER, bool allowQueueing = false,
                              bool forceSingleLine = false);
    // Adds the synergy to the latest notification of an object that belongs to it.
    void AttemptSynergyAttachment(AdvancedSynergyEntry* e);
    // Drops those that wait, too.
    void ForceHide();
    void ForceToFront();
    bool IsDoingNotification() const { return m_doingNotification; }
    qvPanel* Panel() const { return m_panel; }

private:
    Ref<qvPanel> m_panel;
};
