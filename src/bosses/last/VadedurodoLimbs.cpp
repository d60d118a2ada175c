/*
 * Works out, frame by frame, where a fixed set of child objects should stand around their owner,
 * and eases them there. The base class makes the points once, then moves or hides them; the two
 * derived classes choose a formation from the animation that the body is playing. With a shared
 * body they take turns, since the arms hide during the three morph animations in which the weapon
 * shows itself. Points must exist before a frame moves them, so WhenCreated makes them.
 */
#include "actors/AIAnimator.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"

using OrvikMathCollege::DegreesToVector;

// The last boss's last form has no body but a flame. Its arms are bullets, and so are the weapons into which they
// gather. These say where the bullets belong; a BulletLimbController beside each brings them there.
class VadedurodoLimb : public OrvikBehaviour {
public:
    // Has to be set from outside; while it is null both derived classes hide their points.
    // IsPlayingAny and Side read it unchecked, so call them only behind that test.
    Ref<AIAnimator> body;

protected:
    void MakePoints(const std::string& prefix, int count) {
        for (int i = 1; i <= count; ++i) {
            // Names count from 1 but m_points from 0: "morph bullet 8" is m_points[7].
            m_points.emplace_back(GameObject::Create(prefix + std::to_string(i), transform())->transform());
            m_points.back()->gameObject()->SetActive(false);
        }
    }
    // Nothing comes where it belongs at once.
    void Move(size_t point, Vector2 place) const {
        constexpr float kHaste = 9;
        Transform* transform = m_points[point];
        // A visible point covers a share of the way that is left: at 60 frames a second 9 / 60, or
        // 15% a frame. The clamp stops it from overshooting in frames longer than 1/9 s. A hidden
        // point has no place to come from and jumps there at once, so its activity must be read
        // before the next line switches it on.
        const float part = transform->gameObject()->IsActive() ? Mathf::Clamp01(kHaste * OrvikTime::DeltaTime()) : 1;
        transform->gameObject()->SetActive(true);
        transform->SetLocalPosition(Vector2::Lerp(transform->LocalPosition(), place, part));
    }
    void Hide(size_t first = 0) const {
        for (size_t i = first; i < m_points.size(); ++i) m_points[i]->gameObject()->SetActive(false);
    }
    bool IsPlayingAny(std::initializer_list<const char*> animations) const {
        return std::ranges::any_of(animations, [this](const char* name) { return body->IsPlaying(name); });
    }
    // Which way to mirror a shape: a facing of 135 degrees gives -1, 45 gives 1, and exactly 90
    // counts as right.
    float Side() const { return std::abs(OrvikMathCollege::ClampAngle180(body->FacingDirection())) > 90 ? -1 : 1; }

    std::vector<Ref<Transform>> m_points;
};
CLASS(VadedurodoLimb, OrvikBehaviour, body);

// Two that sway, or one long one that strikes.
class VadedurodoArms : public VadedurodoLimb {
public:
    void WhenCreated() override { MakePoints("bullet limb ", kBullets); }

    void EachFrame() override {
        static constexpr std::initializer_list<const char*> kFallen = {
            "death", "clockhair", "clockhair_up", "clockhair_mid", "clockhair_down", "clockhair_target"};
        // The null test has to come first, because IsPlayingAny reads body. The morph animations
        // are those in which VadedurodoWeapon shows its bullets instead.
        if (!body || IsPlayingAny(kFallen) || IsPlayingAny({"morph_gun", "morph_boomerang", "morph_missile"}))
            return Hide();
        // Stands still while the arms are hidden, so sway and ring go on from where they stopped.
        m_time += OrvikTime::DeltaTime();
        const bool isSwinging = body->IsPlaying("swing"), isGathered = IsPlayingAny({"arms_in", "spin", "spread"});
        for (int i = 0; i < kBullets; ++i) Move(i, isSwinging ? OnWhip(i) : isGathered ? OnRing(i) : OnArm(i));
    }

private:
    // Keep kBullets even. With 27, kArm would be 13 and bullet 26 would get place 26 % 13 = 0, on
    // top of bullet 13.
    static constexpr int kBullets = 26, kArm = kBullets / 2;
    static constexpr float kShoulder = 2.3f;

    // Builds a chain from the shoulder outward, one segment for each bullet before this one.
    // Without sway the segments point at 26, 19.5, 13 degrees and so on, down to -45.5 for the
    // twelfth, so the arm rises and then hangs. Bullet 15 is the third of the right arm and adds
    // two segments. The left arm is the same sum with x mirrored.
    Vector2 OnArm(int index) const {
        constexpr float kGap = 0.38f, kRise = 26, kDroop = 6.5f;
        const float side = index < kArm ? -1 : 1;
        const auto along = static_cast<float>(index % kArm);
        // The phase grows along the arm, so the sway runs through it as a wave; adding side keeps
        // the two arms out of step.
        const float sway = 5 * Mathf::Sin(m_time * 1.8f + along * 0.35f + side);
        Vector2 place = DegreesToVector(10, kShoulder);
        for (int i = 0; i < index % kArm; ++i) place += DegreesToVector(kRise + sway - kDroop * i, kGap);
        return {place.x * side, place.y};
    }
    Vector2 OnRing(int index) const {
        constexpr float kTurn = 150;
        // Neighbours stand 360 / 26, about 13.8 degrees, apart, and a full turn takes 360 / 150 =
        // 2.4 seconds.
        return DegreesToVector(360.0f * index / kBullets + m_time * kTurn, kShoulder + 0.25f);
    }
    // From above to below; its end comes last.
    Vector2 OnWhip(int index) const {
        constexpr float kGap = 0.3f, kLag = 3.2f;
        // Each bullet trails the one before it by 3.2 degrees, the last by 80. Halfway through the
        // clip the base is at 35 degrees and the tip at 115.
        const float angle = Mathf::Lerp(130, -60, body->CurrentClipProgress()) + kLag * index;
        // Without the limit the tip would start at 130 + 80 = 210 degrees; with it, bullets 7 and
        // up begin in a straight line at 150.
        const Vector2 place = DegreesToVector(std::min(angle, 150.0f), kShoulder + kGap * index);
        return {place.x * Side(), place.y};
    }

    float m_time = 0;
};
CLASS(VadedurodoArms, VadedurodoLimb);

// A gun, a boomerang or a missile, numbered as the patterns know them.
class VadedurodoWeapon : public VadedurodoLimb {
public:
    void WhenCreated() override { MakePoints("morph bullet ", kBullets); }

    void EachFrame() override {
        const bool isMissile = body && body->IsPlaying("morph_missile"), isGun = body && body->IsPlaying("morph_gun");
        if (!isMissile && !isGun && !(body && body->IsPlaying("morph_boomerang"))) return Hide();
        const std::vector<Vector2> shape = isMissile ? Missile() : isGun ? Gun() : Boomerang();
        for (size_t i = 0; i < shape.size(); ++i) {
            if (!m_points[i]->gameObject()->IsActive()) m_points[i]->SetLocalPosition({});
            Move(i, shape[i]);
        }
        // Shapes differ in size: going from the boomerang's 43 bullets to the gun's 23 leaves 20
        // to put away.
        Hide(shape.size());
    }

private:
    // Must be at least the size of the largest shape, since Move doesn't check its index. The
    // boomerang needs 1 + 2 * 7 * 3 = 43, the missile 37, the gun 23.
    static constexpr int kBullets = 43;

    // Columns from the muzzle back to the grip.
    std::vector<Vector2> Gun() const {
        constexpr float kGap = 0.5f, kTop = 1.6f, kMuzzle = 4.4f;
        static const std::vector<int> kLeft[] = {
            {1, 8}, {2, 9}, {3, 10}, {4, 11, 15}, {5, 12, 16, 19}, {6, 13, 17, 20, 22}, {7, 14, 18, 21, 23}};
        // Not a mirror of kLeft, so each side has its own table. Facing right, the top of the
        // first column is number 2, so shape[1] becomes (4.4, 1.6); facing left it is number 1,
        // and shape[0] becomes (-4.4, 1.6).
        static const std::vector<int> kRight[] = {
            {2, 9}, {1, 8}, {4, 11}, {3, 10, 15}, {7, 14, 18, 21}, {6, 13, 17, 20, 23}, {5, 12, 16, 19, 22}};
        // Both tables must name each number from 1 to 23 once; a number left out would stay at the
        // origin.
        std::vector<Vector2> shape(23);
        const float side = Side();
        for (int column = 0; column < 7; ++column) {
            const std::vector<int>& numbers = (side < 0 ? kLeft : kRight)[column];
            for (size_t row = 0; row < numbers.size(); ++row)
                shape[numbers[row] - 1] = {side * (kMuzzle - kGap * 1.2f * column), kTop - kGap * row};
        }
        return shape;
    }
    std::vector<Vector2> Boomerang() const {
        constexpr int kReach = 7, kWidth = 3;
        constexpr float kGap = 0.5f;
        constexpr Vector2 kCenter(2.5f, 1), kCorner(1.6f, 0);
        // The order is part of the numbering: the corner first, then 21 bullets of the upper arm,
        // then 21 of the lower one.
        std::vector<Vector2> shape = {kCorner};
        for (int arm : {1, -1})
            for (int i = 0; i < kReach; ++i)
                for (int row = 0; row < kWidth; ++row)
                    shape.push_back(kCorner + DegreesToVector(180 - 45 * arm, kGap * (i + 1)) -
                                    DegreesToVector(180 + 45 * arm, kGap * (row - 1) * (1 - 0.07f * i)));
        for (Vector2& place : shape) place = {Side() * (kCenter.x + place.x), kCenter.y + place.y};
        return shape;
    }
    // Fins, then the body, then fins; the first of each row is behind when it flies to the right.
    std::vector<Vector2> Missile() const {
        constexpr std::array kRows = {1, 2, 3, 8, 9, 8, 3, 2, 1};
        constexpr float kGap = 0.55f, kTail = 0.4f, kTop = 2.1f;
        std::vector<Vector2> shape;
        const float side = Side();
        for (size_t row = 0; row < kRows.size(); ++row)
            for (int i = 0; i < kRows[row]; ++i)
                shape.push_back({side * (kTail + kGap * (side > 0 ? i : kRows[row] - 1 - i)), kTop - 0.4f * row});
        return shape;
    }
};
CLASS(VadedurodoWeapon, VadedurodoLimb);
