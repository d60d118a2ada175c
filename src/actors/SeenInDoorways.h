#pragma once
#include "core/OrvikBehaviour.h"

// Lets players see themselves, and whoever may shoot at them, through the door that stands before the figure.
class SeenInDoorways : public OrvikBehaviour {
public:
    void EachFrameLate() override;

private:
    bool IsInDoorway() const;

    Ref<Material> m_dimLayer;
    bool m_isDimShown = false;
};
