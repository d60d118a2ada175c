#pragma once
#include "engine/Core.h"

class GoopDefinition;
class Light;
class PlayerController;

// The duel in the second player's past, in three acts: in the open, between tables, and in a ring of fire that closes
// and sends flames after both. An act ends when somebody has lost another third of his strength, or after a time; each
// is rung in, has a light of its own, and hurts nobody before all of it is there. Each one's shots have a rim in his
// colour. Online the host says when.
class CoopDuel : public Component {
public:
    Ref<Transform> View;  // whose picture shows both wherever they stand
    Ref<GameObject> Table;
    std::vector<Vector2> TablePlaces;  // from the middle
    Ref<GoopDefinition> Fire;
    Ref<GameObject> Flame;                // that hunts one of them
    std::vector<Ref<Transform>> Candles;  // from which it spreads

    enum Act { None, InTheOpen, BetweenTables, InTheFire };
    Act CurrentAct() const { return m_act; }

    // The first one announces the tables, the second one sees the fire.
    void Begin(PlayerController* first, PlayerController* second);
    // Fire comes in a ring around that place.
    void BeginAct(int number, Vector2 place, float radius);

    void EachFrame() override;

private:
    struct Duellist {
        Ref<PlayerController> player;
        float strength;  // in the beginning
        Color rim;       // of his shots
    };
    struct Lamp {
        Ref<Light> light;
        Color color;  // in the beginning
    };

    void End();
    Vector2 Middle() const { return transform()->Position(); }
    Vector2 FindPlaceForRing(float radius) const;
    void ShowHall(bool isWhole) const;
    float StrengthOfWeaker() const;
    void EndAct();
    void RimShots() const;
    Routine ChangeLight(Color hall, Color tintOfLamps);
    Routine LayTables();
    void LayTable(Vector2 place) const;
    Routine SpreadFire();
    void KeepFireBurning();
    void BurnOutside(Vector2 middle, float radius) const;
    void Hunt(Vector2 middle, float radius);
    void ShineFrom(Vector2 middle, float radius);

    std::vector<Duellist> m_duellists;
    std::vector<Lamp> m_lamps;
    std::vector<Ref<GameObject>> m_shine;  // lights along the ring
    Act m_act = None;
    float m_actTime = 0;
    Vector2 m_fireMiddle;
    float m_widest = 0;     // of the ring
    float m_fireTime = -1;  // since it is closed
    float m_nextFire = 0, m_nextHunt = 0;
    size_t m_hunts = 0;
};
