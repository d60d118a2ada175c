#pragma once
#include "engine/Core.h"

class qvSprite;
class spkBaseSprite;
class spkSpriteCollectionData;

// How the cards of the HUD change places: the front card flies over the others and drops behind them, or the last one
// comes to the front. What flies carries its picture.
class HudCardFlip {
public:
    struct Picture {
        Ref<spkSpriteCollectionData> collection;
        int spriteId = 0;
        Vector3 offset;  // from the card's middle
        Vector3 scale{1, 1, 1};
        bool isSpent = false;
    };
    struct Cards {
        Ref<qvSprite> front;
        std::vector<Picture> pictures;  // of the flying one
        size_t countBehind = 0;
        float side = 1;  // those behind stand to the right, or to the left (-1)
        float lift = 0;  // in the game's pixels
        float tilt = 0;  // in degrees
        float duration = kDuration;
        bool toFront = false;
    };

    static constexpr float kDuration = 0.15f;
    static constexpr float kStep = 2;  // from card to card, in the game's pixels

    // Forward and reversed, as a shift through the inventory asks for it.
    static bool IsToFront(int change) { return change >= 1; }

    bool IsRunning() const { return m_isRunning; }
    // Until the new card is there, the front one keeps its picture.
    bool KeepsPicture() const { return m_isRunning && m_toFront; }
    // How far the picture of the front card is on its way, in units.
    float PictureShift() const { return m_pictureShift; }

    Routine Run(Cards cards);

private:
    void Begin(const Cards& cards);
    void ToggleDepth(bool isBehind);
    void Place(const Cards& cards, float t);
    void End();

    Ref<qvSprite> m_card;
    std::vector<Ref<spkBaseSprite>> m_pictures;
    Vector3 m_start;
    float m_pictureShift = 0;
    bool m_isRunning = false;
    bool m_toFront = false;
};
