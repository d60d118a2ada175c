#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

// Makes an item that waits to be taken wiggle.
class SquishyBounceWiggler : public OrvikBehaviour {
public:
    // Rests while held.
    bool WiggleHold() const { return m_wiggleHold; }
    void SetWiggleHold(bool wiggleHold);
    void ResetWiggle() { ShapeSprite({}, Vector2::One()); }

    void WhenStarted() override;

private:
    // For a while the sprite is moved by pixels and squeezed.
    struct Pose {
        float up;
        Vector2 scale;
        float seconds;
    };
    Pose PoseAt(int number) const;
    Routine Wiggle();
    void Apply(const Pose& pose);
    void ShapeSprite(Vector2 translation, Vector2 scale);
    void ShapeOutline(Vector2 translation, Vector2 scale);
    void SnapToPixels();

    bool m_wiggleHold = false;
    IntVector2 m_spriteDimensions;
};
