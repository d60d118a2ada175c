#include "app/UIWindowBase.h"
#include "core/OrvikCameraUtility.h"
#include "engine/gfx/Display.h"
#include "engine/math/Mathf.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/CanvasScaler.h"
#include "engine/widgets/LayoutRect.h"
#include "input/AimDevice.h"
#include "input/Fingers.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

// The HUD above doesn't grow with windows.
static Vector2 Below(float top, Vector2 place) { return {place.x, std::min(place.y, -top)}; }

// What lies over the game has another place and size on floors, where hearts and keys stand, than in the hub, for which
// it is written: one in the game's picture, which may not fill the screen. What is smaller there doesn't grow with its
// window on phones, as hearts don't either.
class PlaceOnFloor : public Component {
public:
    Vector2 place;
    float size = 1;
    float width = 0;             // before it gets smaller; 0: as in the hub
    float top = 0;               // of the free place, in a window that doesn't grow
    Vector2 placeWhileChoosing;  // in the hub, off the heroes and what is told of them; 0, 0: as ever

    void WhenCreated() override {
        m_rect = GetComponent<LayoutRect>();
        m_placeInHub = m_place = m_rect->AnchoredPosition();
        m_widthInHub = m_rect->Width();
    }
    void EachFrame() override {
        const bool isHub = !GameManager::HasInstance() || GameManager::Instance()->IsFoyer();
        const Rect picture = isHub ? Rect(0, 0, 1, 1) : OrvikCameraUtility::GetRect();
        const Vector2 corner(picture.x, picture.YMax());
        m_rect->SetAnchors(corner, corner);
        if (width > 0) m_rect->SetWidth(isHub ? m_widthInHub : width);
        if (isHub) return Put(PlaceInHub(), 1);
        const float windowGrowth = transform()->Parent()->LocalScale().x, growth = size == 1 ? 1 : windowGrowth;
        Put(Below(top / windowGrowth, place / growth), size / growth);
    }

private:
    Vector2 PlaceInHub() const {
        const bool isChoosing = GameManager::HasInstance() && GameManager::Instance()->IsSelectingCharacter;
        if (!isChoosing || placeWhileChoosing == Vector2()) return m_placeInHub;
        const float lowest = m_rect->Height() - m_rect->ParentRect()->Height();  // of a window that grows
        return {placeWhileChoosing.x, std::max(placeWhileChoosing.y, lowest)};
    }
    void Put(Vector2 newPlace, float scale) {
        if (std::exchange(m_place, newPlace) != newPlace) m_rect->SetAnchoredPosition(newPlace);
        if (std::exchange(m_scale, scale) == scale) return;
        transform()->SetLocalScale({scale, scale, 1});
        auto* texts = GetComponent<CanvasScaler>();
        (texts ? texts : gameObject()->AddComponent<CanvasScaler>())->SetScaleFactor(scale);
    }

    Ref<LayoutRect> m_rect;
    Vector2 m_placeInHub, m_place;
    float m_widthInHub = 0, m_scale = 1;
};
CLASS(PlaceOnFloor, Component, place, size, width, top, placeWhileChoosing);

// What fingers press over the floor lets enemies and bullets be seen through it while they are about, and a thumb that
// steers there, or the mouse that aims, isn't held up by it.
class FadesInFights : public Component {
public:
    float alpha = 0.3f;

    void WhenCreated() override { m_group = GetComponent<CanvasGroup>(); }
    void EachFrame() override {
        constexpr float kSpeed = 3;
        const bool isFighting = IsAnybodyFighting(), fades = isFighting && AimDevice::UsesFingers();
        m_group->SetInteractable(!isFighting);
        m_group->SetBlocksPointers(!isFighting);
        m_group->SetAlpha(Mathf::MoveTowards(m_group->alpha, fades ? alpha : 1, kSpeed * Time::UnscaledDeltaTime()));
    }

private:
    Ref<CanvasGroup> m_group;
};
CLASS(FadesInFights, Component, alpha);

// What would lie under a thumb, or below what it presses, has another place and size while fingers play.
class PlaceForFingers : public Component {
public:
    Vector2 place, size;
    float top = 0;  // of the free place, in a window that doesn't grow

    void WhenCreated() override {
        m_rect = GetComponent<LayoutRect>();
        m_usualPlace = m_rect->AnchoredPosition();
        m_usualSize = m_rect->Size();
    }
    void EachFrame() override {
        const bool usesFingers = AimDevice::UsesFingers();
        const auto* window = gameObject()->GetComponentInParent<UIWindowBase>();
        const float growth = window ? window->transform()->LocalScale().x : 1;
        const Vector2 newPlace = usesFingers ? Below(top / growth, place) : m_usualPlace,
                      newSize = usesFingers ? size : m_usualSize;
        if (m_rect->Size() != newSize) m_rect->SetSize(newSize);
        if (m_rect->AnchoredPosition() != newPlace) m_rect->SetAnchoredPosition(newPlace);
    }

private:
    Ref<LayoutRect> m_rect;
    Vector2 m_usualPlace, m_usualSize;
};
CLASS(PlaceForFingers, Component, place, size, top);

// Who puts the fight's controls where it usually is finds it above them, beside the item's card.
class KeepsOffThumbs : public Component {
public:
    float width = 0;  // of all that stands there beside each other

    void WhenCreated() override { m_rect = GetComponent<LayoutRect>(); }
    void EachFrame() override {
        if (m_rect->AnchoredPosition() != m_place) m_usualPlace = m_place = m_rect->AnchoredPosition();
        const std::optional<Rect> area = m_rect->ScreenArea();
        const float unitsPerPixel = InHand::InUnitsOf(*m_rect, 1);
        if (!area || unitsPerPixel <= 0) return;
        const Vector2 usual = area->Min() - (m_place - m_usualPlace) / unitsPerPixel;
        const Vector2 way = (FindRoom(usual, {width / unitsPerPixel, area->height}) - usual) * unitsPerPixel;
        const Vector2 newPlace = m_usualPlace + Vector2(std::round(way.x), std::round(way.y));
        if (std::exchange(m_place, newPlace) != newPlace) m_rect->SetAnchoredPosition(newPlace);
    }

private:
    static Vector2 FindRoom(Vector2 usual, Vector2 size) {
        constexpr Vector2 kReference(1920, 1080), kBesideCard(330, 283);  // from the upper left corner
        constexpr float kGap = 8;
        std::vector<Rect> controls = ThumbRoom::Controls();
        std::ranges::sort(controls, {}, &Rect::x);
        Rect room(usual.x, usual.y, size.x, size.y);
        if (std::ranges::none_of(controls, [&](const Rect& control) { return IsUnder(control, room); })) return usual;
        const Vector2 screen(Display::Width(), Display::Height());
        const Vector2 card = kBesideCard * std::min(screen.x / kReference.x, screen.y / kReference.y);
        room = Rect(card.x, screen.y - card.y - size.y / 2, size.x, size.y);
        for (const Rect& control : controls)
            if (IsUnder(control, room)) room.x = control.XMax() + kGap;
        return room.Min();
    }
    // They are round.
    static bool IsUnder(const Rect& control, const Rect& room) {
        const Vector2 middle = control.Center();
        const Vector2 nearest(std::clamp(middle.x, room.x, room.XMax()), std::clamp(middle.y, room.y, room.YMax()));
        return Vector2::Distance(middle, nearest) < std::max(control.width, control.height) / 2;
    }

    Ref<LayoutRect> m_rect;
    Vector2 m_usualPlace, m_place;
};
CLASS(KeepsOffThumbs, Component, width);
