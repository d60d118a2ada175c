#include "core/OrvikCameraUtility.h"
#include "engine/widgets/LayoutRect.h"
#include "input/AimDevice.h"
#include "run/GameManager.h"

// What lies over the game has another place and size on floors, where hearts and keys stand, than in the hub, for which
// it is written: one in the game's picture, which may not fill the screen. What is smaller there doesn't grow with its
// window on phones, as hearts don't either.
class PlaceOnFloor : public Component {
public:
    Vector2 place;
    float size = 1;
    Vector2 placeWhileChoosing;  // in the hub, for fingers, off what is told of the heroes; 0, 0: as ever

    void WhenCreated() override { m_placeInHub = m_place = GetComponent<LayoutRect>()->AnchoredPosition(); }
    void EachFrame() override {
        const bool isHub = !GameManager::HasInstance() || GameManager::Instance()->IsFoyer();
        const Rect picture = isHub ? Rect(0, 0, 1, 1) : OrvikCameraUtility::GetRect();
        const Vector2 corner(picture.x, picture.YMax());
        GetComponent<LayoutRect>()->SetAnchors(corner, corner);
        if (isHub) return Put(PlaceInHub(), 1);
        const float growth = size == 1 ? 1 : transform()->Parent()->LocalScale().x;
        Put(place / growth, size / growth);
    }

private:
    Vector2 PlaceInHub() const {
        const bool isChoosing = GameManager::HasInstance() && GameManager::Instance()->IsSelectingCharacter;
        const bool givesWay = placeWhileChoosing != Vector2() && isChoosing && AimDevice::UsesFingers();
        return givesWay ? placeWhileChoosing : m_placeInHub;
    }
    void Put(Vector2 newPlace, float scale) {
        if (std::exchange(m_place, newPlace) != newPlace) GetComponent<LayoutRect>()->SetAnchoredPosition(newPlace);
        if (std::exchange(m_scale, scale) != scale) transform()->SetLocalScale({scale, scale, 1});
    }

    Vector2 m_placeInHub, m_place;
    float m_scale = 1;
};
CLASS(PlaceOnFloor, Component, place, size, placeWhileChoosing);
