#pragma once
#include "playtest/PlaytestFinder.h"
#include "playtest/PlaytestSight.h"

class AIAnimator;
class AttackBehaviorBase;
class BeamController;
class BehaviorSpeculator;
class Projectile;
class SkyRocket;

// Watches how a boss fights: how long he rests, how he announces his attacks, and how much there is to dodge.
class PlaytestDuel : public Object {
public:
    PlaytestDuel();

    void Begin();
    // One frame, with him and all who fight at his side.
    void Update(const PlaytestSight& sight);
    // Tells the log, under his name.
    void Close(const std::string& boss);

private:
    struct Attack {
        std::string name;
        int begin;
        int sign = 0, sound = 0;  // when he first shows, and is first heard, that something comes
        int threat = 0;           // when something does
        int rush = 0;             // when he himself is too fast to be only walking
    };
    struct Shot {
        Ref<Projectile> projectile;
        int birth;
        Vector2 place;
        std::optional<int> origin;  // when the pattern began that fires it
    };
    // Each body, and each part that fights by itself.
    struct Fighter {
        Ref<BehaviorSpeculator> mind;
        std::optional<Attack> attack;
        const AttackBehaviorBase* running = nullptr;
        std::string last;
        int repeats = 0;
    };

    void ExcuseRest();
    void Join(BehaviorSpeculator* mind);
    void HandleProjectile(Projectile* shot);
    bool IsFromTurret(Vector2 place) const;
    void Watch(Fighter& fighter);
    float SpeedOf(const AIActor& boss);
    void CloseAttack(Fighter& fighter);
    void LookForThreats(const PlaytestSight& sight);
    int CountBullets() const;
    void NoteThreat(int frame, const Shot* shot = nullptr);
    void NoteRush(const AIActor& boss);
    void NoteRest(int until);

    std::vector<Fighter> m_fighters;
    std::vector<Shot> m_newShots;
    std::map<const AIActor*, Vector2> m_places;  // of bosses, in the last frame
    PlaytestFinder<BeamController, SkyRocket> m_dangers;
    std::map<const Object*, int> m_dangerBirths;                // of those that are there
    std::map<std::string, std::vector<std::string>> m_attacks;  // by name, how each was announced
    std::vector<int> m_bullets;                                 // in sight, of each frame
    int m_start;                                                // as all times here, in frames of the game's own time
    float m_lastUpdate;                                         // in seconds
    float m_slowness = 0;                                       // a part of a frame that he has lost
    std::optional<int> m_lastClearance;                         // when players took bullets out of the air
    int m_busyUntil;                                            // the last frame in which he did something
    int m_longestRest = 0, m_restEnd = 0;                       // in frames
    int m_count = 0, m_mostRepeats = 0;
    std::string m_mostRepeated, m_lastAttack, m_beforeRest;
};
