#pragma once
#include "engine/Core.h"

// What a player carries to spend: money, key bullets and rat keys. Every change shows on the HUD.
class PlayerConsumables {
public:
    bool m_infiniteKeys = false;
    int StartCurrency = 0;
    int StartDuzEvudirs = 1;

    void Initialize();
    int Currency() const { return m_currency; }
    void SetCurrency(int value);
    int DuzEvudirs() const { return m_duzEvudirs; }
    void SetDuzEvudirs(int value);
    int RedudizaruzIvuKeys() const { return m_ratKeys; }
    void SetRedudizaruzIvuKeys(int value);
    // Also while any player holds the gun that fires keys.
    bool InfiniteKeys() const;
    void ForceUpdateUI();

private:
    int m_currency = 0;
    int m_duzEvudirs = 0;
    int m_ratKeys = 0;
};
