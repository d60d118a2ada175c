/*
 * Puts stamps on a room's walls and open floor. A wall pass gathers stretches of wall, walks an
 * offset along each and asks DecorateWallSection for a stamp at the current position; the returned
 * code and the placed stamp tell it how far to move on or when to give up. expanseUsedStamps
 * starts afresh with each gathered stretch and serves the spacing, while roomUsedStamps is not
 * cleared here and carries over from pass to pass. The floor pass stands apart and picks for
 * single cells without those two lists.
 */
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/DungeonTileStampData.h"
#include "dungeon/tiles/SPKDungeonAssembler.h"
#include "dungeon/tiles/SPKInteriorDecorator.h"
#include "dungeon/tiles/StampData.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/RunFloor.h"

using Code = SPKInteriorDecoratorDecorateErrorCode;
using Rule = DungeonTileStampDataStampPlacementRule;
using Style = DungeonTileStampDataIntermediaryMatchingStyle;

namespace {
// DecorateWallSection takes its rules by value and may add corner rules to its copy, so these
// shared lists stay as they are.
const std::vector<Rule> kNorthern = {Rule::ABOVE_UPPER_FACEWALL, Rule::BELOW_LOWER_FACEWALL, Rule::ON_LOWER_FACEWALL,
                                     Rule::ON_UPPER_FACEWALL};
const std::vector<Rule> kEastern = {Rule::ALONG_RIGHT_WALLS, Rule::BELOW_LOWER_FACEWALL};
const std::vector<Rule> kWestern = {Rule::ALONG_LEFT_WALLS, Rule::BELOW_LOWER_FACEWALL};
// Without BELOW_LOWER_FACEWALL in the list, no corner rules are added for southern walls.
const std::vector<Rule> kSouthern = {Rule::ON_TOPWALL};

// From the floor cell at the wall to that where the stamp begins.
IntVector2 OffsetOf(Rule rule) {
    // A stamp for ABOVE_UPPER_FACEWALL asked for at floor cell (4, 7) begins at (4, 10). Rules
    // without a case, such as ALONG_RIGHT_WALLS or ON_TOPWALL, begin on the given cell itself.
    switch (rule) {
        case Rule::ON_LOWER_FACEWALL: return IntVector2::Up();
        case Rule::ON_UPPER_FACEWALL: return IntVector2::Up() * 2;
        case Rule::ABOVE_UPPER_FACEWALL: return IntVector2::Up() * 3;
        case Rule::ALONG_LEFT_WALLS: return IntVector2::Left();
        default: return IntVector2::Zero();
    }
}

// Half of what is left between two ends that have been filled that far.
int HalfOfRest(int width, int filled) { return Mathf::FloorToInt(static_cast<float>(width - 2 * filled) * 0.5f); }
}  // namespace

// --- Northern walls, of which one sees the face ---

void SPKInteriorDecorator::DecorateNorthernWalls() {
    std::vector<WallExpanse> expanses = m_room->GatherExpanses(DungeonDataDirection::NORTH, false, false, false);
    // Must come before the loop: it takes the partners out of the list, which would otherwise be
    // decorated a second time on their own.
    PairMirroredWalls(expanses);
    const DungeonTileStampData& table = *m_floor->stampData;
    for (const WallExpanse& expanse : expanses) {
        expanseUsedStamps.clear();
        // These skip the draw below as well, so they use up no random value for the choice of
        // symmetry.
        if (expanse.hasMirror || expanse.width < 3) {
            DecorateExpanseRandom(expanse);
            continue;
        }
        // One draw serves both thresholds. With chances of 0.3 for the frame and 0.2 for the
        // complete symmetry, 0.25 gives a frame, 0.4 full symmetry and 0.5 or more the random way.
        float drawn = OrvikRandom::GenerationRandomValue();
        bool hasForcedStyle = false;
        // Looks at the cells one above the floor, the same that DecorateWallSection reads the
        // style from. A single forced cell sends the whole expanse the random way, since a
        // mirrored stamp would not heed the style asked for at its own end.
        for (int i = 0; i < expanse.width; ++i) {
            IntVector2 wall = m_room->area->basePosition + expanse.basePosition + IntVector2(i, 1);
            const CellData* cell = m_floor->data->GetCellSafe(wall);
            hasForcedStyle |= cell && cell->cellVisualData.forcedMatchingStyle != Style::ANY;
        }
        if (!hasForcedStyle && drawn < table.SymmetricFrameChance)
            DecorateExpanseSymmetricFrame(expanse);
        else if (!hasForcedStyle && drawn < table.SymmetricFrameChance + table.SymmetricCompleteChance)
            DecorateExpanseSymmetric(expanse);
        else
            DecorateExpanseRandom(expanse);
    }
}

// Of equal pieces in one row, the last is decorated with the first, as its mirror image.
void SPKInteriorDecorator::PairMirroredWalls(std::vector<WallExpanse>& expanses) const {
    // A cell that doesn't exist counts as one without a forced style.
    auto styleAt = [&](const WallExpanse& expanse, int i) {
        const CellData* cell =
            m_floor->data->GetCellSafe(m_room->area->basePosition + expanse.basePosition + IntVector2(i, 1));
        return cell ? cell->cellVisualData.forcedMatchingStyle : Style::ANY;
    };
    // Styles are compared at equal distances from the left end of both pieces.
    auto isAlike = [&](const WallExpanse& a, const WallExpanse& b) {
        if (a.width != b.width || a.basePosition.y != b.basePosition.y) return false;
        for (int i = 0; i < a.width; ++i)
            if (styleAt(a, i) != styleAt(b, i)) return false;
        return true;
    };
    // With four alike in the order A, B, C, D, A takes D and then B takes C; with three, A takes C
    // and B stays alone. Erasing behind i leaves the entries up to i in place.
    for (size_t i = 0; i < expanses.size(); ++i) {
        for (size_t j = expanses.size() - 1; j > i; --j) {
            if (!isAlike(expanses[i], expanses[j])) continue;
            expanses[i].hasMirror = true;
            // Position and width are copied because the partner's entry is gone after the erase.
            expanses[i].mirroredExpanseBasePosition = expanses[j].basePosition;
            expanses[i].mirroredExpanseWidth = expanses[j].width;
            expanses.erase(expanses.begin() + static_cast<ptrdiff_t>(j));
            break;
        }
    }
}

// Walks from left to right. In a width of 5, a stamp 2 wide moves the offset to 2, a failed chance
// leaves that cell bare and moves it to 3, and the next stamp may be at most 2 wide.
void SPKInteriorDecorator::DecorateExpanseRandom(const WallExpanse& expanse) {
    IntVector2 base = m_room->area->basePosition;
    for (int offset = 0; offset < expanse.width;) {
        StampDataBase* stamp;
        Code code = DecorateWallSection(base + expanse.basePosition + IntVector2(offset, 0), expanse.width - offset,
                                        kNorthern, RoomMaterial().stampFailChance, stamp, false);
        // Gives up the rest of the expanse, not just this cell.
        if (code == Code::FAILED_SPACE) return;
        if (!stamp)
            ++offset;
        else if (!expanse.hasMirror)
            offset += stamp->width;
        else
            offset += PlaceMirroredStamp(
                stamp, [&](int) { return base + expanse.GetPositionInMirroredExpanse(offset, stamp->width); });
    }
}

// Works inwards from both ends, with offset counting the cells done at either. In a width of 7 the
// first half is 3; a stamp 2 wide leaves a half of 1, and one more cell makes it 0, which ends the
// loop with the middle cell bare.
void SPKInteriorDecorator::DecorateExpanseSymmetric(const WallExpanse& expanse) {
    int offset = 0;
    while (int half = HalfOfRest(expanse.width, offset))
        if (DecorateSymmetricStep(expanse, half, offset) == Code::FAILED_SPACE) return;
}

// Makes one symmetric step at the ends and fills what lies between at random. In a width of 8, a
// pair 2 wide leaves 4 cells, starting 2 from the left. If the step fails by chance, the outermost
// cells stay bare; if it fails for space, offset is still 0 and the random walk gets the whole
// width.
void SPKInteriorDecorator::DecorateExpanseSymmetricFrame(const WallExpanse& expanse) {
    int offset = 0;
    if (int half = HalfOfRest(expanse.width, offset)) DecorateSymmetricStep(expanse, half, offset);
    int rest = expanse.width - 2 * offset;
    // expanseUsedStamps isn't cleared in between, so the middle keeps its distance from the
    // frame's stamp too.
    if (rest >= 1) DecorateExpanseRandom(WallExpanse(expanse.basePosition + IntVector2(offset, 0), rest));
}

// Fills one position at the left and its counterpart at the right, and moves offset past both. The
// counterpart is placed by its own width: in a width of 8 with offset 0, one 2 wide starts at 6
// and ends flush with the wall.
Code SPKInteriorDecorator::DecorateSymmetricStep(const WallExpanse& expanse, int viableWidth, int& offset) {
    IntVector2 start = m_room->area->basePosition + expanse.basePosition;
    StampDataBase* stamp;
    Code code = DecorateWallSection(start + IntVector2(offset, 0), viableWidth, kNorthern,
                                    RoomMaterial().stampFailChance, stamp, false);
    if (stamp)
        offset +=
            PlaceMirroredStamp(stamp, [&](int width) { return start + IntVector2(expanse.width - offset - width, 0); });
    else if (code != Code::FAILED_SPACE)
        ++offset;
    // On FAILED_SPACE offset hasn't moved, so a caller that loops must stop on this code or it
    // would ask for the same place again.
    return code;
}

// Places the counterpart of a stamp that has just been placed and returns the width by which the
// caller moves on.
int SPKInteriorDecorator::PlaceMirroredStamp(StampDataBase* stamp, const std::function<IntVector2(int width)>& place) {
    const DungeonTileStampData& table = *m_floor->stampData;
    if (stamp->indexOfSymmetricPartner != -1) stamp = table.objectStamps.at(stamp->indexOfSymmetricPartner);
    // Asked for after the switch to the partner, as the partner's width may differ and the
    // position may depend on it.
    IntVector2 section = place(stamp->width);
    StampDataBase* copy = stamp;
    // Such a stamp may not stand twice in the room, so a similar one takes its place and is
    // recorded in turn. When there is none, the mirrored side stays bare, but the width is still
    // returned and the walk goes on.
    if (stamp->preventRoomRepeats) {
        copy = table.AttemptGetSimilarStampForRoomDuplication(stamp, roomUsedStamps, m_room->RoomVisualSubtype);
        if (copy) roomUsedStamps.push_back(copy);
    }
    if (copy) Apply(copy, section);
    return stamp->width;
}

// --- The other walls, of which one sees only the top ---

void SPKInteriorDecorator::DecorateSideWalls() {
    // Here width runs upwards. Taking one off, together with the start at offset 1, keeps both end
    // cells free: a piece of 5 becomes 4, and stamps start at offsets 1 to 3.
    auto gather = [this](DungeonDataDirection direction) {
        std::vector<WallExpanse> expanses = m_room->GatherExpanses(direction, false, false, false);
        std::erase_if(expanses, [](const WallExpanse& expanse) { return expanse.width == 1; });
        for (WallExpanse& expanse : expanses) --expanse.width;
        return expanses;
    };
    std::vector<WallExpanse> eastern = gather(DungeonDataDirection::EAST), western = gather(DungeonDataDirection::WEST);
    // Side walls are kept sparser: a material's 0.3 becomes 0.55, while 0.7 stays.
    float failChance = std::max(0.55f, RoomMaterial().stampFailChance);
    // From the second cell up; the copy is what stands at the same height on the other side.
    auto decorate = [&](const WallExpanse& expanse, const Rules& rules, const WallExpanse* mirror) {
        expanseUsedStamps.clear();
        for (int offset = 1; offset < expanse.width;) {
            // Both sides share the offset and the height that is left, which fits because a mirror
            // has the same width and y.
            auto decorateSide = [&](const WallExpanse& side, const Rules& sideRules, float chance,
                                    StampDataBase*& stamp) {
                return DecorateWallSection(m_room->area->basePosition + side.basePosition + IntVector2(0, offset),
                                           expanse.width - offset, sideRules, chance, stamp, true);
            };
            StampDataBase *stamp, *copy;
            if (decorateSide(expanse, rules, failChance, stamp) == Code::FAILED_SPACE) return;
            // A chance of 0 keeps the dice from refusing the copy. It is picked anew under the
            // western rules, so it needn't be the same stamp, and if nothing fits, that side stays
            // bare here. It also enters expanseUsedStamps and so counts for the spacing.
            if (stamp && mirror) decorateSide(*mirror, kWestern, 0, copy);
            offset += stamp ? stamp->height : 1;
        }
    };
    for (const WallExpanse& expanse : eastern) {
        auto mirror = std::ranges::find_if(western, [&](const WallExpanse& other) {
            return other.width == expanse.width && other.basePosition.y == expanse.basePosition.y;
        });
        decorate(expanse, kEastern, mirror != western.end() ? &*mirror : nullptr);
        // Erased only after decorate, which holds a pointer into this vector. What remains
        // afterwards are the western pieces without a counterpart.
        if (mirror != western.end()) western.erase(mirror);
    }
    for (const WallExpanse& expanse : western) decorate(expanse, kWestern, nullptr);
}

void SPKInteriorDecorator::DecorateSouthernWalls() {
    for (const WallExpanse& expanse : m_room->GatherExpanses(DungeonDataDirection::SOUTH, true, false, false)) {
        expanseUsedStamps.clear();
        IntVector2 start = m_room->area->basePosition + expanse.basePosition;
        // The end cells stay free. In a width of 9 the first half is 3; a stamp 2 wide stands at 1
        // and its copy at 6, leaving cell 8 bare.
        int offset = 1;
        while (int half = HalfOfRest(expanse.width, offset)) {
            StampDataBase* stamp;
            Code code = DecorateWallSection(start + IntVector2(offset, 0), half, kSouthern, 0.5f, stamp, false);
            if (code == Code::FAILED_SPACE) break;
            if (!stamp) {
                ++offset;
                continue;
            }
            // The same stamp is used again at the other end, without a look for a partner. The
            // layer is given here because this call doesn't pass through the choice in
            // DecorateWallSection.
            Apply(stamp, start + IntVector2(expanse.width - offset - stamp->width, 0),
                  GlobalDungeonData::aboveBorderLayerIndex);
            // A stamp one cell wide is followed by two bare cells.
            offset += stamp->width == 1 ? 3 : stamp->width;
        }
    }
}

// --- One stamp ---

void SPKInteriorDecorator::Apply(StampDataBase* stamp, IntVector2 section, int overrideLayer) {
    // The rule's offset is added here, so callers pass the floor cell and must not add it
    // themselves.
    IntVector2 place = section + OffsetOf(stamp->placementRule);
    m_assembler->ApplyStampGeneric(place.x, place.y, stamp, m_floor, m_map, false, overrideLayer);
}

// Tries to place one stamp at a floor cell. placedStamp is set on ALL_OK and null otherwise;
// FAILED_CHANCE means that the next cell is worth trying, FAILED_SPACE that callers walking a wall
// should stop.
Code SPKInteriorDecorator::DecorateWallSection(IntVector2 basePosition, int viableWidth, Rules validRules,
                                               float failChance, StampDataBase*& placedStamp, bool excludeWallSpace) {
    placedStamp = nullptr;
    // The lowest debris setting thins out stamps: 0.3 becomes 0.6, and 0.5 is held at 0.75.
    if (GameManager::Options()->m_debrisQuantity == GameOptionsGenericHighMedLowOption::VERY_LOW)
        failChance = std::min(2 * failChance, 0.75f);
    if (OrvikRandom::GenerationRandomValue() < failChance) return Code::FAILED_CHANCE;

    const DungeonData* data = m_floor->data;
    IntVector2 wall = basePosition + IntVector2::Up();
    // The wall cell is read without a further check below, so both must exist.
    if (!data->GetCellSafe(basePosition) || !data->GetCellSafe(wall)) return Code::FAILED_SPACE;
    // Corner stamps count as a special case of those before the wall. A cell with walls on both
    // sides admits both corners.
    if (std::ranges::find(validRules, Rule::BELOW_LOWER_FACEWALL) != validRules.end()) {
        if (data->GetCellTypeSafe(basePosition + IntVector2::Left()) == CellType::WALL)
            validRules.push_back(Rule::BELOW_LOWER_FACEWALL_LEFT_CORNER);
        if (data->GetCellTypeSafe(basePosition + IntVector2::Right()) == CellType::WALL)
            validRules.push_back(Rule::BELOW_LOWER_FACEWALL_RIGHT_CORNER);
    }

    const DungeonTileStampData& table = *m_floor->stampData;
    Style forcedStyle = data->GetCellSafe(wall)->cellVisualData.forcedMatchingStyle;
    int roomType = m_room->RoomVisualSubtype;
    for (int attempt = 0; attempt < 10; ++attempt) {
        // The call for a forced style isn't given roomUsedStamps, so there the check below is what
        // keeps out repeats.
        StampDataBase* stamp =
            forcedStyle != Style::ANY
                ? table.GetStampDataSimpleWithForcedRule(validRules, forcedStyle, roomType, viableWidth,
                                                         excludeWallSpace)
                : table.GetStampDataSimple(validRules, roomType, viableWidth, excludeWallSpace, roomUsedStamps);
        if (!stamp) return Code::FAILED_SPACE;
        // The table knows nothing of the spacing on this wall, so a refused stamp means another
        // pick. The limit of ten ends the search where the table keeps offering unfit ones.
        if (!CheckExpanseStampValidity(*stamp)) continue;
        expanseUsedStamps.push_back(stamp);
        roomUsedStamps.push_back(stamp);
        bool isOnTop = stamp->placementRule == Rule::ALONG_LEFT_WALLS || stamp->placementRule == Rule::ON_TOPWALL ||
                       stamp->placementRule == Rule::ALONG_RIGHT_WALLS;
        Apply(stamp, basePosition, isOnTop ? GlobalDungeonData::aboveBorderLayerIndex : -1);
        placedStamp = stamp;
        return Code::ALL_OK;
    }
    // Ten refusals count as a lack of space and end the caller's walk.
    return Code::FAILED_SPACE;
}

// Things of one kind keep the distance that they prefer.
bool SPKInteriorDecorator::CheckExpanseStampValidity(const StampDataBase& stamp) const {
    if (stamp.preventRoomRepeats &&
        std::find(roomUsedStamps.begin(), roomUsedStamps.end(), &stamp) != roomUsedStamps.end())
        return false;
    // A negative preference is raised to 0 before it becomes unsigned, and the size caps it, so
    // that the range below can't begin before the list does. A preference of 3 with two stamps
    // used looks at both.
    size_t distance = std::min<size_t>(std::max(stamp.preferredIntermediaryStamps, 0), expanseUsedStamps.size());
    return std::none_of(expanseUsedStamps.end() - static_cast<ptrdiff_t>(distance), expanseUsedStamps.end(),
                        [&](const StampDataBase* used) {
                            // A COLUMN that prefers 2 others between is refused if either of the
                            // last two was a COLUMN. Stamps without a style are held apart from
                            // themselves alone.
                            return stamp.intermediaryMatchingStyle == Style::ANY
                                       ? used == &stamp
                                       : used->intermediaryMatchingStyle == stamp.intermediaryMatchingStyle;
                        });
}

// --- Open floor ---

void SPKInteriorDecorator::DecorateFloor() {
    const bool isOffice = RunFloor::Current().Has(FloorTrait::Offices);
    const CellArea& area = *m_room->area;
    // A margin of two cells is left on every side, so a room 4 cells wide gets nothing and one 5
    // wide a single column.
    for (int x = 2; x < area.dimensions.x - 2; ++x) {
        for (int y = 2; y < area.dimensions.y - 2; ++y) {
            IntVector2 position = area.basePosition + IntVector2(x, y);
            const CellData* cell = m_floor->data->GetCellSafe(position);
            if (cell && cell->type == CellType::FLOOR && !cell->cellVisualData.floorTileOverridden &&
                !cell->cellVisualData.preventFloorStamping)
                DecorateFloorSquare(position, isOffice ? 0.99f : 0.8f);
        }
    }
}

void SPKInteriorDecorator::DecorateFloorSquare(IntVector2 basePosition, float failChance) {
    if (OrvikRandom::GenerationRandomValue() < failChance) return;
    // One of the spaces that the floor's stamps take up, each as often as there are categories that do.
    std::vector<std::pair<StampDataBase::StampCategory, Space>> kinds;
    auto collect = [&](const auto& stamps) {
        for (const StampDataBase* stamp : stamps) {
            // If MUNDANE and NATURAL stamps take up OBJECT_SPACE and MUNDANE ones also WALL_SPACE,
            // there are three kinds, and OBJECT_SPACE is drawn two times in three.
            std::pair kind(stamp->stampCategory, stamp->occupySpace);
            if (stamp->placementRule == Rule::ON_ANY_FLOOR && std::ranges::find(kinds, kind) == kinds.end())
                kinds.push_back(kind);
        }
    };
    const DungeonTileStampData& table = *m_floor->stampData;
    collect(table.stamps);
    collect(table.spriteStamps);
    collect(table.objectStamps);
    if (kinds.empty()) return;
    // The draw is used as an index, so its upper bound has to be exclusive and the list not empty.
    Space space = kinds[OrvikRandom::GenerationRandomRange(0, static_cast<int>(kinds.size()))].second;
    StampDataBase* stamp =
        table.GetStampDataComplex(std::array{Rule::ON_ANY_FLOOR}, space, m_room->RoomVisualSubtype, 1);
    if (stamp) Apply(stamp, basePosition);
}
