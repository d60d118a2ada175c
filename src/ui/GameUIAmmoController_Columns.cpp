/*
 * Turns the shots of a gun's modules into columns of tiled sprites, each standing between two
 * caps. UpdateAmmoUIForModule drives it: it counts the shots, makes new tiles when the kind of
 * ammunition changed, reduces the counts to what fits, sets the tile heights, and then lets
 * PlaceColumn stack the parts by those heights. FitColumns has to supply a column with its caps
 * first, since the placing and the height limit both measure them. The column remembers its last
 * kind and count, which the next update compares to find out what was fired.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/ModuleShootData.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "core/OrvikMathCollege.h"
#include "engine/input/TouchManager.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSpriteAnimation.h"
#include "guikit/qvTiledSprite.h"
#include "player/PlayerController.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudRow.h"

using ShootStyle = ProjectileModule::ShootStyle;

// Without tiles or without a picture the size is zero, which MostShotsIn takes as no limit on the
// number of shots.
static Vector2 SizeOfShot(const qvTiledSprite* tiles) {
    const qvAtlasItemInfo* picture = tiles ? tiles->SpriteInfo() : nullptr;
    return picture ? picture->sizeInPixels * HudRow::Pixel() : Vector2();
}

// The limit is in tiles, not in shots: beams are halved before it is applied, so 170 tiles stand
// for up to 340 units.
static int CapLimit(ShootStyle style) { return style == ShootStyle::Beam ? 170 : 50; }

// The default module is shown whatever it costs, a duct-taped one only if it uses ammunition. A
// missing gun or volley gives an empty list.
std::vector<ProjectileModule*> GameUIAmmoController::ShownModules(const Gun* gun) {
    std::vector<ProjectileModule*> shown;
    if (!gun || !gun->Volley()) return shown;
    for (ProjectileModule* module : gun->Volley()->projectiles)
        if (module == gun->DefaultModule() || (module->IsDuctTapeModule && module->ammoCost > 0))
            shown.push_back(module);
    return shown;
}

GameUIAmmoController::Shots GameUIAmmoController::CountShots(const ProjectileModule& module, const Gun& gun) {
    // A gun that is paid for by the shot shows what its owner can afford: 17 money at 5 a shot
    // gives 3. Left and capacity are the same, so such a column has no empty places.
    if (const auto* owner = As<PlayerController>(gun.CurrentOwner()); owner && gun.RequiresFundsToShoot) {
        auto money = static_cast<float>(owner->carriedConsumables.Currency());
        int shots = Mathf::FloorToInt(money / static_cast<float>(gun.CurrencyCostPerShot));
        return {shots, shots};
    }
    int clip = module.GetModNumberOfShotsInClip(gun.CurrentOwner());
    // Without a clip of its own the module draws on the whole ammunition of the gun.
    if (clip < 1) return {gun.ammo, gun.AdjustedMaxAmmo()};
    int fired = 0;
    // The state is found by the module's address; a module that has no entry counts as not fired.
    for (const auto& [key, state] : gun.RuntimeModuleData())
        if (key == &module) fired = state->numberShotsFired;
    // The gun may hold less than the clip has room for: a clip of 6 with 2 fired and 3 rounds in
    // the gun shows 3 of 6, not 4.
    return {std::min(gun.ammo, clip - fired), clip};
}

const GameUIAmmoType& GameUIAmmoController::GetUIAmmoType(GameUIAmmoType::AmmoType sourceType,
                                                          const std::string& customType) const {
    const std::vector<GameUIAmmoType>* types = &ammoTypes;
    // A left-aligned controller uses the list of the first one that is not, and its own only if
    // there is none.
    if (IsLeftAligned) {
        const auto& all = GameUIRoot::Instance()->ammoControllers;
        auto other = std::ranges::find_if(all, [](const auto& controller) { return !controller->IsLeftAligned; });
        if (other != all.end()) types = &(*other)->ammoTypes;
    }
    auto found = std::ranges::find_if(*types, [&](const GameUIAmmoType& type) {
        return type.ammoType == sourceType &&
               (sourceType != GameUIAmmoType::AmmoType::CUSTOM || type.customAmmoType == customType);
    });
    // An unknown kind is drawn as the first in the list, so the list must not be empty.
    return found == types->end() ? types->front() : *found;
}

qvTiledSprite* GameUIAmmoController::DefaultAmmoFGSprite() const {
    return m_columns.empty() ? nullptr : m_columns[0].left.Get();
}

std::vector<qvControl*> GameUIAmmoController::PartsOf(const Column& column) const {
    std::vector<qvControl*> parts;
    for (qvControl* part : std::initializer_list<qvControl*>{column.left, column.capacity, column.finalLeft,
                                                             column.finalCapacity, column.topCap, column.bottomCap})
        if (part) parts.push_back(part);
    return parts;
}

// The pointers are cleared as well, because UpdateAmmoUIForModule takes a null left sprite as the
// sign that tiles must be made.
void GameUIAmmoController::DestroyTiles(Column& column) {
    for (Ref<qvTiledSprite>* tiles : {&column.left, &column.capacity, &column.finalLeft, &column.finalCapacity}) {
        if (*tiles) (*tiles)->gameObject()->Destroy();
        *tiles = nullptr;
    }
}

// The caps of the first one are always there.
void GameUIAmmoController::FitColumns(size_t count) {
    // A count of 0 still leaves one column. The tiles and caps are separate objects, so they are
    // destroyed before the entry that points to them goes.
    while (m_columns.size() > std::max<size_t>(count, 1)) {
        DestroyTiles(m_columns.back());
        m_columns.back().topCap->gameObject()->Destroy();
        m_columns.back().bottomCap->gameObject()->Destroy();
        m_columns.pop_back();
    }
    auto copy = [this](const qvSprite* cap) {
        GameObject* object = GameObject::Instantiate(cap->gameObject(), cap->transform()->Parent());
        m_panel->AddControl(object->GetComponent<qvSprite>());
        return object->GetComponent<qvSprite>();
    };
    // A new column has only caps; its tiles come with its first update.
    while (m_columns.size() < count)
        m_columns.push_back({.topCap = copy(InitialTopCapSprite), .bottomCap = copy(InitialBottomCapSprite)});
}

qvTiledSprite* GameUIAmmoController::AddTiles(const qvTiledSprite* prefab, bool isBeam) {
    GameObject* copy = GameObject::Instantiate(prefab->gameObject(), GunBoxSprite->transform()->Parent());
    copy->SetName(prefab->Name());
    copy->SetLayer(gameObject()->Layer());
    auto* tiles = copy->GetComponent<qvTiledSprite>();
    tiles->EnableBlackLineFix = isBeam;
    // This scale must agree with the one in SizeOfShot, or a sprite sized for n shots would not
    // show n tiles.
    tiles->SetTileScale(Vector2(1, 1) * HudRow::Pixel());
    m_panel->AddControl(tiles);
    return tiles;
}

void GameUIAmmoController::MakeColumn(Column& column, const ProjectileModule& module) {
    DestroyTiles(column);
    const bool isBeam = module.shootStyle == ShootStyle::Beam;
    const GameUIAmmoType& type = GetUIAmmoType(module.ammoType, module.customAmmoType);
    // What could be held is made before what is left, because among controls without a place in
    // the order the later one is drawn on top.
    column.capacity = AddTiles(type.ammoBarBG, isBeam);
    column.left = AddTiles(type.ammoBarFG, isBeam);
    // Both final sprites stay null here, and PlaceColumn tests for that.
    if (!module.usesOptionalFinalProjectile) return;
    const GameUIAmmoType& final = GetUIAmmoType(module.finalAmmoType, module.finalCustomAmmoType);
    column.finalCapacity = AddTiles(final.ammoBarBG, isBeam);
    column.finalLeft = AddTiles(final.ammoBarFG, isBeam);
}

// Between its foot and the upper edge of the screen. Where fingers play it ends beside the ammunition, below a button.
int GameUIAmmoController::MostShotsIn(const Column& column) const {
    const float top = TouchManager::Instance() && !IsLeftAligned
                          ? GunBoxSprite->RelativePosition().y - GunAmmoCountLabel->Height()
                          : 0;
    // With the foot at 700, a cap of 20, a top of 0 and shots 12 high, 680 / 12 gives 56 whole
    // shots. Passing 0 columns is enough, as that number moves the foot only sideways.
    const float height = ColumnFoot(column, 0).y - column.topCap->Height() - top, shot = SizeOfShot(column.capacity).y;
    return shot > 0 ? std::max(1, Mathf::FloorToInt(height / shot)) : std::numeric_limits<int>::max();
}

void GameUIAmmoController::UpdateAmmoUIForModule(Column& column, ProjectileModule& module, const Gun& gun,
                                                 bool didChangeGun, size_t columnsToTheRight) {
    const Shots shots = CountShots(module, gun);
    if (!column.left || didChangeGun || column.ammoType != module.ammoType ||
        column.customAmmoType != module.customAmmoType)
        MakeColumn(column, module);

    int finals =
        module.usesOptionalFinalProjectile ? module.GetModifiedNumberOfFinalProjectiles(gun.CurrentOwner()) : 0;
    // The final projectiles are the last ones of the clip. With 6 shots, 2 of them final and 3
    // left, both finals and 1 of the 4 regular shots remain.
    int finalsLeft = std::max(0, std::min(finals, shots.left)), regularLeft = std::max(0, shots.left - finals),
        regularCapacity = shots.capacity - finals;
    // A beam shows one tile for two units, rounded up, so 7 become 4 and a last single unit stays
    // visible.
    if (module.shootStyle == ShootStyle::Beam)
        for (int* count : {&finals, &finalsLeft, &regularLeft, &regularCapacity}) *count = *count / 2 + *count % 2;
    // Both counts are cut to the same limit, so a large supply looks full until fewer shots remain
    // than the limit.
    regularCapacity = std::min(regularCapacity, CapLimit(module.shootStyle));
    regularLeft = std::min(regularLeft, CapLimit(module.shootStyle));
    if (const int most = MostShotsIn(column) - finals; most > 0 && regularCapacity > most) {
        // Rounding up keeps a tile until the last regular shot is gone: with 50 shots squeezed
        // into 20 tiles, 25 left give 10 tiles, 1 left gives 1, and 0 gives 0.
        regularLeft = (regularLeft * most + regularCapacity - 1) / regularCapacity;  // one stands for several
        regularCapacity = most;
    }

    // The label tells the true number, not the reduced one. All columns share it, so the module
    // updated last decides its text and place.
    CurrentAmmoLeftCount->SetText(IntToStringSansGarbage::GetStringForInt(shots.left));
    auto fit = [](qvTiledSprite* tiles, int count) {
        Vector2 shot = SizeOfShot(tiles);
        if (tiles) tiles->SetSize({shot.x, shot.y * static_cast<float>(count)});
    };
    fit(column.capacity, regularCapacity);
    fit(column.left, regularLeft);
    fit(column.finalCapacity, finals);
    fit(column.finalLeft, finalsLeft);
    // The heights must be set by now, because the column is stacked from them.
    PlaceColumn(column, columnsToTheRight, regularCapacity - regularLeft, finals - finalsLeft);
    // The column still holds the count of the previous update here: 6 then and 4 now make 2
    // bursts. A new gun or a reload changes the count without a shot.
    if (!didChangeGun && AmmoBurstVFX && shots.left < column.shots && !gun.IsReloading())
        PlayBursts(column, column.shots - shots.left, finals, finalsLeft, regularLeft == 0);

    column.ammoType = module.ammoType;
    column.customAmmoType = module.customAmmoType;
    column.shots = shots.left;
}

// One for each shot that was just fired.
void GameUIAmmoController::PlayBursts(const Column& column, int count, int finals, int finalsLeft,
                                      bool areRegularsGone) {
    constexpr int kMost = 20;
    for (int i = 0; i < std::min(count, kMost); ++i) {
        auto* burst = static_cast<qvSprite*>(column.left->AddPrefab(AmmoBurstVFX->gameObject()));
        HudRow::FitSize(burst);
        // The order is held one below the largest int before 1 is added, so that a sprite without
        // a place in the order does not overflow it.
        burst->SetZOrder(std::min(column.left->ZOrder(), std::numeric_limits<int>::max() - 1) + 1);
        float down = SizeOfShot(column.left).y * static_cast<float>(i) - burst->Height() / 2;
        // With no regular shots left that sprite has no height and ends where the finals begin.
        // With 1 of 3 finals left, the burst moves on by 2 - 0.5 = 1.5 tiles, to the middle of the
        // one last spent.
        if (areRegularsGone && finals >= 1)
            down += SizeOfShot(column.finalLeft).y * std::max(0.0f, static_cast<float>(finals - finalsLeft) - 0.5f);
        burst->SetRelativePosition({(column.left->Width() - burst->Width()) / 2, down, 0});
        burst->GetComponent<qvSpriteAnimation>()->Play();
    }
}

// Where its lower cap stands.
Vector3 GameUIAmmoController::ColumnFoot(const Column& column, size_t columnsToTheRight) const {
    constexpr float kInsetX = 30, kInsetY = -30, kStep = -10;
    const float pixel = HudRow::Pixel(), cap = column.bottomCap->Height();
    // The step is negative: with a pixel of 3 and 2 columns the shift is -60, which moves a column
    // 60 to the left, or 60 to the right when it is left-aligned.
    const float shift = pixel * static_cast<float>(columnsToTheRight) * kStep;
    if (IsLeftAligned) return {pixel + kInsetX - shift, m_panel->Height() - cap - kInsetY};
    constexpr float kBelow = 35;
    qvSprite& box = *GunBoxSprite;
    const float down = box.Height() + kBelow - cap;
    // Beside the cards that lie behind the gun's, wherever that was put.
    float beside = box.Width() + pixel + shift;
    for (const qvControl* card : AdditionalGunBoxSprites) beside += card->Width();
    return box.RelativePosition() + Vector3(beside, down);
}

// Shots are spent from the top.
void GameUIAmmoController::PlaceColumn(const Column& column, size_t columnsToTheRight, int missing, int finalsMissing) {
    const float pixel = HudRow::Pixel();
    const qvSprite& top = *column.topCap;
    Vector3 place = ColumnFoot(column, columnsToTheRight);
    column.bottomCap->SetRelativePosition(place);
    CurrentAmmoLeftCount->SetRelativePosition(place + Vector3(IsLeftAligned ? 30 : -80, -30));

    float finalHeight = column.finalCapacity ? column.finalCapacity->Height() : 0;
    // Y grows downward. From a foot at 600, finals of 24, regulars of 120 and a cap of 10 put the
    // upper cap at 446; the tiles then run from 456 to 600 and meet the lower cap.
    place.y -= finalHeight + column.capacity->Height() + top.Height();
    column.topCap->SetRelativePosition(place);
    auto put = [&](qvTiledSprite* tiles, bool isQuantized, float down) {
        // Half the difference in width centres the tiles on the cap: tiles 30 wide start 5 to the
        // left of a cap 20 wide.
        float across = tiles->Width() / 2 - top.Width() / 2;
        if (isQuantized) across = OrvikMathCollege::QuantizeFloat(across, pixel);
        tiles->SetRelativePosition(place + Vector3(-across, top.Height() + down));
    };
    put(column.capacity, true, 0);
    // Moving down by the missing shots keeps the lower end in place: with 1 of 4 left the sprite
    // starts 3 tiles down.
    put(column.left, false, SizeOfShot(column.left).y * static_cast<float>(missing));
    // Controls that have no place in the order yet come last, as they were made.
    if (column.capacity->ZOrder() < INT32_MAX) column.left->SetZOrder(column.capacity->ZOrder() + 1);
    if (!column.finalCapacity) return;
    put(column.finalCapacity, true, column.capacity->Height());
    put(column.finalLeft, false,
        column.capacity->Height() + SizeOfShot(column.finalLeft).y * static_cast<float>(finalsMissing));
}
