#pragma once
#include "core/OrvikBehaviour.h"

// The picture of what the rat lost: it flies out of the ring and is gone. The thing itself comes after the match.
class PunchoutDroppedItem : public OrvikBehaviour {
public:
    static inline std::vector<int> s_randomIndices;  // each place once, then again
    static inline int s_indicesIndex = 0;

    std::vector<Vector2> targetOffsets;  // where it may land, for a flight to the right

    // The flight and the bounce after it.
    float airTime = 0, airHeight = 0;
    float airTime2 = 0, airHeight2 = 0;

    // How it then slides away: along the end of the bounce, seen from that part of it.
    float motionStartPercent = 0.75f;
    float motionMultiplier = 4;
    float gravityMultiplier = 6;

    void Init(bool isLeft);
    Routine MoveCR();

private:
    Routine Fly(float seconds, float height);
    void MoveTo(Vector2 position);

    Vector2 m_offset;  // from the lower edge of the picture
    Vector2 m_startPosition, m_targetPosition;
};
