/*
 * Lets callers start, stop and reset a list of playables as if it were one, through the interface
 * that all playables share. A member can also be switched on or off by its name, and the group has
 * events of its own beside those of its members.
 */
#pragma once
#include "guikit/qvTweenPlayableBase.h"

ENUM(qvTweenGroupTweenGroupMode, Concurrent = 0, Sequence = 1);

// Plays several tweens, flip-books or other groups, together or one after another.
class qvTweenGroup : public qvTweenPlayableBase {
public:
    using TweenGroupMode = qvTweenGroupTweenGroupMode;

    Event<TweenNotification> TweenStarted, TweenStopped, TweenReset, TweenCompleted;

    std::string groupName;
    bool autoStart = false;
    float delayBeforeStarting = 0;
    // Held by the base type, so a group can be a member of another group.
    std::vector<Ref<qvTweenPlayableBase>> Tweens;
    TweenGroupMode Mode = TweenGroupMode::Concurrent;

    const std::string& TweenName() const override { return groupName; }
    void SetTweenName(const std::string& value) override { groupName = value; }
    bool IsPlaying() const override;
    void Play() override;
    void Stop() override;
    void Reset() override;
    // The first one of that name.
    void EnableTween(const std::string& name);
    void DisableTween(const std::string& name);

    void WhenStarted() override;
    void WhenDisabled() override { m_isWaiting = false; }

private:
    Routine Run();
    qvTweenPlayableBase* Find(const std::string& name) const;
    bool m_isWaiting = false;  // for its beginning
};
