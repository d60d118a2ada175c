#pragma once
#include "engine/Core.h"

// What travels on the event bus; its id says to whom.
class EventBase : public Object {
public:
    virtual int Id() const = 0;
};

// An event whose class has one id.
template <int id>
class EventOf : public EventBase {
public:
    static constexpr int EvtId = id;
    int Id() const override { return id; }
};
