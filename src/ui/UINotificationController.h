#pragma once
#include "core/shown/Notices.h"

class qvAnimationClip;
class qvButton;
class qvControl;
class qvFontBase;
class qvLabel;
class qvMouseEventArgs;
class qvPanel;
class qvSprite;
class spkBaseSprite;
class spkSpriteCollectionData;
enum class StringTableManagerTombrelSupportedLanguages : int;

// What one notification shows.
struct NotificationParams {
    bool isSingleLine = false;  // the title alone, without a picture
    std::string EncounterGuid;  // empty for texts of others
    int pickupId = -1;
    std::string PrimaryTitleString;
    std::string SecondaryDescriptionString;
    Ref<spkSpriteCollectionData> SpriteCollection;
    int SpriteID = -1;
    UINotificationControllerNotificationColor forcedColor = UINotificationControllerNotificationColor::SILVER;
    bool OnlyIfSynergy = false;
    Ref<AdvancedSynergyEntry> AttachedSynergy;
    std::function<bool()> isOver;  // then it isn't news any more, and leaves
    float secondsRead = 0;         // before something came between
};

// The banner that names what a player has found. Notifications wait for each other; of several plain ones only the
// newest is worth waiting for, and all wait for the end of a fight, which they would hide; ghosts don't fight. Silver
// is for what the player knows, gold for what he has never met.
class UINotificationController : public Component, public Notices {
public:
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
    // Those of the description and of the GUI when they are left out.
    Ref<qvFontBase> EnglishFont;
    Ref<qvFontBase> OtherLanguageFont;

    void Initialize();
    void DoNotification(EncounterTrackable* trackable, bool onlyIfSynergy = false) override;
    void DoCustomNotification(const std::string& header, const std::string& description,
                              spkSpriteCollectionData* collection, int spriteId,
                              NotificationColor notifyColor = NotificationColor::SILVER, bool allowQueueing = false,
                              bool forceSingleLine = false, std::function<bool()> isOver = {}) override;
    void AttemptSynergyAttachment(AdvancedSynergyEntry* e) override;
    void ForceHide() override;
    void ForceToFront() override;
    bool IsDoingNotification() const override { return m_doingNotification; }
    qvPanel* Panel() const { return m_panel; }

    void WhenStarted() override;

private:
    // --- The queue ---
    void DoNotificationInternal(NotificationParams notification);
    Routine PruneQueuedNotifications();
    Routine ProcessQueue();
    void TakeNext();
    void PutOff();
    void DropWhatIsOver();

    // --- Showing one ---
    Routine HandleNotification(NotificationParams notification);
    Routine Leave();
    Routine HandleSynergy(std::string encounterGuid, Ref<AdvancedSynergyEntry> synergy);
    void ShowParts(const NotificationParams& notification);
    void ShowFinder(int pickupId);
    void FitDescription();
    void ShowNameAlone(const std::string& name);
    void NameSynergy(const std::string& name, const std::string& description);
    void MoveSynergy(float elapsed, bool hasName);
    bool IsGold(const NotificationParams& notification) const;
    bool IsPurple(const NotificationParams& notification) const;
    void ToggleGoldStatus(bool gold);
    void TogglePurpleStatus(bool purple);
    void ShowCrosshair(const std::string& spriteName);
    void SetupSprite(spkSpriteCollectionData* collection, int spriteId);
    void PutInBox(spkBaseSprite* picture);
    void ResetLabels();
    void DisableRenderers();

    // --- Languages ---
    // As authored.
    void KeepLayout();
    void CheckLanguageFonts();
    bool HasGrown() const;
    void SetWidths();
    void FitWidth();
    void Widen(float more);
    void RenewWay();
    Vector2 FindPlace() const;
    void MakeWayForThumbs();
    void OnMouseDown(qvControl* control, qvMouseEventArgs* mouseEvent);
    void OnClick(qvControl* control, qvMouseEventArgs* mouseEvent);

    Ref<qvPanel> m_panel;
    std::vector<NotificationParams> m_queue;
    Routine m_current;
    std::optional<NotificationParams> m_shown;  // until it leaves
    float m_shownTime = 0;
    bool m_isPressed = false;
    bool m_doingNotification = false;
    bool m_hasKeptLayout = false;
    Vector3 m_nameBasePosition, m_descriptionBasePosition;
    float m_addedWidth = 0;
};
