/*
 * Keeps the panel about the other player up to date. What he reports arrives through OnPartnerTold
 * and goes to UpdateShow, which redraws only when a value has changed but writes the values into
 * the local copy of that player at each report. Apart from that, EachFrame flashes the panel by
 * m_isNearDeath and swaps it for a text while a revival is awaited.
 */
#include "online/UIRemotePlayerInfo.h"

#include "actors/HealthHaver.h"
#include "app/UIExtension.h"
#include "core/Listen.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "net/PlayerStateNbe.h"
#include "player/PlayerController.h"
#include "player/PlayerRevival.h"
#include "run/GameManager.h"

CLASS(UIRemotePlayerInfo, Component, counts, pictures, numbers, heartImage, armorImage, blankImage, wayBack, hpCount,
      noHpCount, armorCount, blankCount);

// To a tenth, without a useless zero.
static std::string Count(float value) {
    // Works in whole tenths: 2.5 becomes 25 and then X2.5, while 3 becomes 30 and then X3.
    const int tenths = static_cast<int>(std::nearbyint(value * 10));
    return tenths % 10 == 0 ? Format("X{0}", tenths / 10) : Format("X{0}.{1}", tenths / 10, std::abs(tenths % 10));
}

LISTEN(PlayerStateNbe::OnPartnerTold, [](const PlayerCounters& counters) {
    if (UIRemotePlayerInfo* panel = UIRemotePlayerInfo::Instance())
        panel->UpdateShow(counters.maxHp, counters.hp, counters.armor, counters.blanks);
});

void UIRemotePlayerInfo::UpdateShow(float maxHp, float hp, int armor, int blanks) {
    // He tells it many times a second.
    const std::tuple told(maxHp, hp, armor, blanks);
    // Stores the new values and compares the old ones in one step. m_told starts empty, so the
    // first report is always drawn; later equal ones don't rebuild the pictures.
    if (std::exchange(m_told, told) != told) {
        ShowNumbers(maxHp, hp, armor, blanks);
        ShowPictures(maxHp, hp, armor, blanks);
        // Half a heart, one heart or a single shield alone all count as nearly dead.
        m_isNearDeath = hp + static_cast<float>(armor) <= 1;
    }

    PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    if (!other || GameManager::Instance()->IsFoyer()) return;
    HealthHaver* health = other->healthHaver();
    const bool isDying = health->NextShotKills;
    // While NextShotKills is set, the copy is held at half a heart without armour, whatever was
    // reported.
    health->ForceSetCurrentHealth(isDying ? 0.5f : hp);
    health->SetArmor(isDying ? 0.0f : static_cast<float>(armor));
    other->ForeceSetBlank(blanks);
}

void UIRemotePlayerInfo::ShowNumbers(float maxHp, float hp, int armor, int blanks) const {
    hpCount->SetText(Count(hp));
    noHpCount->SetText(Count(maxHp - hp));
    armorCount->SetText(Format("X{0}", armor));
    blankCount->SetText(Format("X{0}", blanks));
}

void UIRemotePlayerInfo::ShowPictures(float maxHp, float hp, int armor, int blanks) {
    constexpr int kPerRow = 4, kRows = 4;  // beside the stick; below the name are more
    for (Image* old : m_shown) {
        old->gameObject()->SetActive(false);
        old->gameObject()->Destroy();
    }
    m_shown.clear();
    const int hearts = static_cast<int>(std::ceil(maxHp));
    const auto rowsOf = [](int count) { return (count + kPerRow - 1) / kPerRow; };
    // Hearts and shields share their rows, blanks begin a new one. With 6 hearts, 3 shields and 2
    // blanks that is 3 + 1 = 4 rows, which fits; with 13 hearts and shields it is 4 + 1 = 5, and
    // the numbers are shown instead.
    const bool isRoom = rowsOf(hearts + armor) + rowsOf(blanks) <= kRows;
    pictures->SetActive(isRoom);
    numbers->SetActive(!isRoom);
    if (!isRoom) return;
    // Hearts have to come first into the emptied list, so that index i below is heart i. With 2.5
    // of 4 they are filled 1, 1, 0.5 and 0.
    AddPictures(*heartImage, hearts);
    for (int i = 0; i < hearts; ++i)
        m_shown[static_cast<size_t>(i)]->transform()->Child(0)->GetComponent<Image>()->SetFillAmount(
            std::clamp(hp - static_cast<float>(i), 0.0f, 1.0f));
    AddPictures(*armorImage, armor);
    AddPictures(*blankImage, blanks);
}

void UIRemotePlayerInfo::AddPictures(const Image& picture, int count) {
    for (int i = 0; i < count; ++i) {
        GameObject* copy = GameObject::Instantiate(picture.gameObject(), picture.transform()->Parent());
        copy->SetActive(true);
        m_shown.emplace_back(copy->GetComponent<Image>());
    }
}

void UIRemotePlayerInfo::Flash() {
    constexpr float kTime = 0.5f, kPale = 0.25f;
    // Pale in the second quarter of each half second. Unscaled time keeps it flashing when the
    // game's time is slowed or stopped.
    const bool isPale = m_isNearDeath && std::fmod(Time::UnscaledTime(), kTime) > kTime / 2;
    counts->GetComponent<CanvasGroup>()->SetAlpha(isPale ? kPale : 1);
}

// Whoever plays on beside a ghost reads here, also in a fight, how to have him back.
void UIRemotePlayerInfo::EachFrame() {
    Flash();
    const PlayerController* other = GameManager::Instance()->SecondaryPlayer();
    const bool isGone = other && PlayerRevival::IsAwaited(*other);
    // The text's visibility serves as the memory of the last state, so the rest runs only when
    // that changes.
    if (isGone == wayBack->gameObject()->IsActive()) return;
    wayBack->SetText(UIExtension::TextOf("#T_GHOST_PARTNER"));
    wayBack->gameObject()->SetActive(isGone);
    counts->SetActive(!isGone);
}
