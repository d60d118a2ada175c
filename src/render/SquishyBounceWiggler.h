#pragma once
#include "core/OrvikBehaviour.h"

// Makes an item that waits to be taken wiggle.
class SquishyBounceWiggler : public OrvikBehaviour {
public:
    bool WiggleHold() const { return m_wiggleHold; }
    void SetWiggleHold(bool wiggleHold);

private:
    bool m_wiggleHold = false;
};
