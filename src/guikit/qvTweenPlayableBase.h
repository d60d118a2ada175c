#pragma once
#include "engine/Core.h"

class qvTweenPlayableBase;

ENUM(qvTweenLoopType, Once = 0, Loop = 1, PingPong = 2, LoopSection = 3);
ENUM(qvPlayDirection, Forward = 0, Reverse = 1);
using TweenNotification = void(qvTweenPlayableBase* sender);

// Something that runs for a while: a change of a value, a flip-book, or several of them.
class qvTweenPlayableBase : public Component {
public:
    virtual const std::string& TweenName() const = 0;
    virtual void SetTweenName(const std::string& value) = 0;
    virtual bool IsPlaying() const = 0;
    virtual void Play() = 0;
    virtual void Stop() = 0;
    virtual void Reset() = 0;
    void Enable() { SetEnabled(true); }
    void Disable() { SetEnabled(false); }

protected:
    // Tells those who hear of the event, and the components of the own object that have a method of its name.
    void Notify(const char* name, Event<TweenNotification>& event);
};
