/*
 * Checks the tree of boxes against plain lists kept beside it, and the record of taken places
 * against a search through all bodies. The bodies in the tree are made-up addresses, so nothing
 * may look inside them. Queries and rays hand what they meet to a callback whose answer steers the
 * walk: true goes on, and a number sets how much of a ray is left. The tree keeps a wider box for
 * each proxy, so that small moves needn't change it, but queries go by the exact box and a small
 * margin.
 */
#include "physics/DynamicTree.h"

#include <gtest/gtest.h>

#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "physics/TakenPlaces.h"

using namespace OrvikDynamicTree;
using Bodies = std::vector<SpeculativeRigidbody*>;

namespace {
// Bodies that are only names.
SpeculativeRigidbody* BodyNumber(size_t number) { return reinterpret_cast<SpeculativeRigidbody*>(64 * (number + 1)); }

TreeBounds BoxAt(float x, float y, float size = 1) { return {{x, y}, {x + size, y + size}}; }

// Answering true keeps the walk going, so this holds all hits in the order in which the tree meets
// them.
Bodies Find(const DynamicTree& tree, const TreeBounds& box) {
    Bodies found;
    tree.Query(box, [&](SpeculativeRigidbody* body) {
        found.push_back(body);
        return true;
    });
    return found;
}
}  // namespace

TEST(DynamicTreeTest, FindsWhatIsThereInOneOrder) {
    DynamicTree tree;
    std::vector<int> proxies;
    std::vector<TreeBounds> boxes;
    for (int i = 0; i < 3000; ++i) {
        // They come, go and move by up to a few units, of all sizes, and as far as beyond the grid's reach.
        bool isNew = proxies.size() < 200 || i % 5 == 0;
        // The number is the index into both lists and also makes the body's address, so a box can
        // be found again from a body.
        size_t number = isNew ? proxies.size() : Random::Range(0, static_cast<int>(proxies.size()));
        float size = i % 97 == 0 ? 300 : Random::Range(0.0f, 3.0f);
        TreeBounds box = BoxAt(Random::Range(-50.0f, 450.0f), Random::Range(-50.0f, 50.0f), size);
        if (isNew) {
            boxes.push_back(box);
            proxies.push_back(tree.CreateProxy(box, BodyNumber(number)));
        } else if (i % 7 == 0) {
            tree.DestroyProxy(proxies[number]);
            proxies[number] = tree.CreateProxy(boxes[number] = box, BodyNumber(number));
        } else {
            Vector2 move(Random::Range(-1.0f, 1.0f), Random::Range(-1.0f, 1.0f));
            // The list keeps the exact box. The tree is told ten times the move as the way ahead,
            // which lets its own box reach further.
            boxes[number] = {boxes[number].lowerBound + move, boxes[number].upperBound + move};
            tree.MoveProxy(proxies[number], boxes[number], move * 10);
        }
    }
    tree.Validate();
    // About 760 bodies are in by now: the first 200 and one in five of the other 2800 rounds.
    // Without balancing the tree could be hundreds high.
    EXPECT_LE(tree.GetMaxBalance(), 1);
    EXPECT_LT(tree.GetHeight(), 20);

    // Holds everybody, and so gives the order of the whole tree, which the smaller queries below
    // have to keep.
    Bodies everything = Find(tree, {{-1000, -1000}, {1000, 1000}});
    EXPECT_EQ(everything.size(), proxies.size());
    for (int i = 0; i < 300; ++i) {
        TreeBounds box = BoxAt(Random::Range(-50.0f, 450.0f), Random::Range(-50.0f, 50.0f), Random::Range(0.0f, 8.0f));
        // All that a walk over the whole tree meets in the box, as it meets them.
        Bodies expected;
        for (SpeculativeRigidbody* body : everything) {
            // Undoes BodyNumber: address 64 is number 0.
            size_t number = reinterpret_cast<size_t>(body) / 64 - 1;
            // Both boxes have to overlap. A body isn't found when only the room kept for its way
            // ahead is touched.
            if (TreeBounds::TreeTestOverlap(boxes[number].Grown(0.1f), box) &&
                TreeBounds::TreeTestOverlap(tree.GetFatAABB(proxies[number]), box))
                expected.push_back(body);
        }
        EXPECT_EQ(Find(tree, box), expected);

        // Multiples of 192 are every third body: numbers 2, 5, 8 and so on. Filtering during the
        // walk has to give the same as filtering its result.
        auto isMeant = [](SpeculativeRigidbody* body) { return reinterpret_cast<size_t>(body) % 192 == 0; };
        std::erase_if(expected, [&](SpeculativeRigidbody* body) { return !isMeant(body); });
        Bodies found;
        tree.Query(box, isMeant, [&](SpeculativeRigidbody* body) {
            found.push_back(body);
            return true;
        });
        EXPECT_EQ(found, expected);
        EXPECT_EQ(tree.HasAny(box, isMeant), !expected.empty());
    }
}

TEST(DynamicTreeTest, MovesAheadLeaveItAsItIs) {
    DynamicTree tree;
    int proxy = tree.CreateProxy(BoxAt(0, 0), BodyNumber(0));
    EXPECT_TRUE(tree.MoveProxy(proxy, BoxAt(1, 0), {2, 0}));
    // Fits into the room that the move before left ahead, so the tree stays as it is and the
    // answer is false. The exact box follows all the same: nothing is found at 1 any more, and the
    // edge lies at 6 + 0.1.
    EXPECT_FALSE(tree.MoveProxy(proxy, BoxAt(5, 0), {2, 0}));
    EXPECT_EQ(Find(tree, BoxAt(1, 0, 0.5f)), Bodies{});
    EXPECT_EQ(Find(tree, BoxAt(6.1f, 0, 0.5f)), Bodies{BodyNumber(0)});  // touches the margin's edge
    // The room ahead was along x, so a step up in y leaves it.
    EXPECT_TRUE(tree.MoveProxy(proxy, BoxAt(4, 1), {2, 0}));
    // Numbers that belong to no proxy are answered with false.
    EXPECT_FALSE(tree.MoveProxy(-1, BoxAt(0, 0), {}));
    EXPECT_FALSE(tree.MoveProxy(16, BoxAt(0, 0), {}));
}

TEST(DynamicTreeTest, RaysAreShortenedByWhatTheyHit) {
    DynamicTree tree;
    for (int i = 0; i < 20; ++i) tree.CreateProxy(BoxAt(static_cast<float>(3 * i), 0), BodyNumber(i));
    // An answer of 1 keeps the ray whole, -1 passes the body over and 0 ends the walk. With 0.1
    // the 101 units end at x = 9.1, in reach of the boxes at 0, 3, 6 and 9, besides whichever was
    // met first.
    auto visit = [&](float answer) {
        int count = 0;
        tree.RayCast({{-1, 0.5f}, {100, 0.5f}}, [&](const TreeRayCastInput&, SpeculativeRigidbody*) {
            ++count;
            return answer;
        });
        return count;
    };
    EXPECT_EQ(visit(1), 20);
    EXPECT_EQ(visit(-1), 20);
    EXPECT_EQ(visit(0), 1);
    EXPECT_LT(visit(0.1f), 10);
    tree.RayCast({{-1, 5}, {100, 5}}, [](const auto&, auto*) -> float { throw 1; });  // passes them all
}

TEST(DynamicTreeTest, CallbacksMayChangeIt) {
    DynamicTree tree;
    std::vector<int> proxies;
    for (int i = 0; i < 10; ++i) proxies.push_back(tree.CreateProxy(BoxAt(0, 0), BodyNumber(i)));
    int count = 0;
    // The first call adds proxies and starts a query within the query. Were the inner one to find
    // anything but the 10, its false would end the outer walk at a count of 1.
    tree.Query(BoxAt(0, 0), [&](SpeculativeRigidbody*) {
        if (++count > 1) return true;
        for (int i = 0; i < 100; ++i) tree.CreateProxy(BoxAt(50, 50), BodyNumber(i));
        return Find(tree, BoxAt(0, 0)).size() == 10;
    });
    EXPECT_EQ(count, 10);
}

// It may take a free place for a taken one, but only beside a body, and never the other way round.
TEST(TakenPlacesTest, KnowsWhereNobodyIs) {
    auto randomBox = [](int reach, int size) {
        IntVector2 min(Random::Range(-reach, reach), Random::Range(-reach, reach));
        return PixelBox{min, min + IntVector2(Random::Range(0, size), Random::Range(0, size))};
    };
    TakenPlaces places;
    std::vector<PixelBox> bodies;
    // Once 40 are in, the oldest goes and a new one comes in turn, so places are freed while other
    // bodies may still cover them.
    for (int i = 0; i < 2000; ++i) {
        if (bodies.size() < 40) {
            places.Add(bodies.emplace_back(randomBox(400, 60)));
        } else {
            places.Remove(bodies.front());
            bodies.erase(bodies.begin());
        }
        PixelBox asked = randomBox(400, 17);
        auto isTaken = [&](const PixelBox& box) {
            return std::ranges::any_of(bodies, [&](const PixelBox& body) { return body.Overlaps(box); });
        };
        if (isTaken(asked)) EXPECT_FALSE(places.IsFree(asked));
        constexpr IntVector2 kCell(8, 8);
        // Only when no body is within 8 pixels on any side does the place have to count as free.
        if (!isTaken({asked.min - kCell, asked.max + kCell})) EXPECT_TRUE(places.IsFree(asked));
    }
    // Each box is removed just as it was added, and nothing may be left behind.
    for (const PixelBox& body : bodies) places.Remove(body);
    EXPECT_TRUE(places.IsFree({{0, 0}, {16, 16}}));

    PixelBox floor{{-5000, -5000}, {5000, 5000}};
    places.Add(floor);
    EXPECT_FALSE(places.IsFree({{0, 0}, {1, 1}}));
    places.Remove(floor);
    EXPECT_TRUE(places.IsFree({{0, 0}, {1, 1}}));
}
