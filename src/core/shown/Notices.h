#pragma once
#include "core/Question.h"
#include "engine/Core.h"
#include "engine/core/Enum.h"

class AdvancedSynergyEntry;
class EncounterTrackable;
class spkSpriteCollectionData;

ENUM(UINotificationControllerNotificationColor, SILVER = 0, GOLD = 1, PURPLE = 2);

// The banner that tells players what they have found or done.
class Notices {
public:
    using NotificationColor = UINotificationControllerNotificationColor;
    static inline constinit Question<Notices*()> Instance{[]() -> Notices* { return nullptr; }};  // null without a HUD

    // With onlyIfSynergy, only when it completes one.
    virtual void DoNotification(EncounterTrackable* trackable, bool onlyIfSynergy = false) = 0;
    // Without a sprite the collection is null and the id -1. When isOver says so, it is no news any more.
    virtual void DoCustomNotification(const std::string& header, const std::string& description,
                                      spkSpriteCollectionData* collection, int spriteId,
                                      NotificationColor notifyColor = NotificationColor::SILVER,
                                      bool allowQueueing = false, bool forceSingleLine = false,
                                      std::function<bool()> isOver = {}) = 0;
    // Adds the synergy to the latest notification of an object that belongs to it.
    virtual void AttemptSynergyAttachment(AdvancedSynergyEntry* e) = 0;
    // Drops those that wait, too.
    virtual void ForceHide() = 0;
    virtual void ForceToFront() = 0;
    virtual bool IsDoingNotification() const = 0;

protected:
    ~Notices() = default;
};
