#pragma once
#include "engine/Core.h"

class PlayerController;

// Tells the story of a hero's past, as long as there is a hero.
class PastDirector : public Component {
public:
    void EachFrame() override;

protected:
    // He may just have gone: then this is what he was like.
    static PlayerController* Hero();
    bool HasHero() const { return m_hasHero; }

private:
    bool m_hasHero = false;
};
