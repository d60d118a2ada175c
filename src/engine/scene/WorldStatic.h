#pragma once

// Static values that belong to the running world and start anew with it, as tests need. Beside the CLASS line:
//     WORLD_STATIC(Projectile::s_enemyBulletSpeedModfier);
class WorldStatic {
public:
    explicit WorldStatic(void (*restart)()) : m_restart(restart), m_next(s_first) {
        s_first = this;
        restart();  // which keeps the first value
    }
    static void RestartAll() {
        for (const WorldStatic* at = s_first; at; at = at->m_next) at->m_restart();
    }

private:
    void (*m_restart)();
    WorldStatic* m_next;
    static inline constinit WorldStatic* s_first = nullptr;
};

#define WORLD_STATIC(variable)                                  \
    static const WorldStatic JOIN(s_worldStatic, __LINE__)([] { \
        static const auto first = variable;                     \
        variable = first;                                       \
    })
