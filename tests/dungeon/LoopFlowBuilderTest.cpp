/*
 * Checks two halves of LoopFlowBuilder: how it turns and divides a tree of nodes, and how it
 * chooses rooms for them. Trees are written and compared as short texts, which MakeTree reads and
 * ToText writes. Rooms go into a list of the fixture, and Choose picks from it and assigns the
 * pick, so later choices depend on earlier ones. All of it draws from random numbers seeded in the
 * constructor.
 */
#include "dungeon/flow/LoopFlowBuilder.h"

#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "core/OrvikRandom.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/prototypes/DrawnRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

using Category = PrototypeDungeonRoomRoomCategory;

class LoopFlowBuilderTest : public testing::Test {
protected:
    LoopFlowBuilderTest() {
        GameManager::EnsureExistence();
        GameStatsManager::Load(1);
        OrvikRandom::InitializeWithSeed(1);
    }
    // The seeded numbers are shared by the whole program, so they are given up here lest later
    // tests go on drawing from them.
    ~LoopFlowBuilderTest() override { OrvikRandom::GeneratorRandom().reset(); }

    // --- Trees: a text names the nodes, each with its children in brackets ---

    Ref<BuilderFlowNode> MakeTree(std::string_view& text) {
        // Each call takes its own node off the front of the text, which is passed by reference, so
        // the caller goes on where its child ended. In "a(bc)", a takes two characters, b and c
        // one each, and a then the closing bracket. Names have one letter, and brackets have to
        // match.
        auto flowNode = New<DungeonFlowNode>();
        flowNode->guidAsString = text.substr(0, 1);
        auto node = New<BuilderFlowNode>(flowNode);
        // Leaves need a list too, though an empty one, because ToText dereferences it for each
        // node.
        node->childBuilderNodes.emplace();
        // NodeOf finds nodes through this list, and the builder works on it as well.
        builder->allBuilderNodes.push_back(node);
        text.remove_prefix(1);
        if (!text.starts_with('(')) return node;
        text.remove_prefix(1);
        while (!text.starts_with(')')) node->AddChild(MakeTree(text));
        text.remove_prefix(1);
        return node;
    }
    static std::string ToText(const BuilderFlowNode* node) {
        std::string children;
        for (const BuilderFlowNode* child : *node->childBuilderNodes) children += ToText(child);
        return node->node->guidAsString + (children.empty() ? "" : "(" + children + ")");
    }
    static std::string ToText(const std::vector<BuilderFlowNode::Nodes>& groups) {
        std::string text;
        for (const BuilderFlowNode::Nodes& group : groups) {
            for (const BuilderFlowNode* node : group) text += node->node->guidAsString;
            text += ' ';
        }
        return text;
    }
    BuilderFlowNode* NodeOf(std::string_view guid) const {
        for (BuilderFlowNode* node : builder->allBuilderNodes)
            if (node->node->guidAsString == guid) return node;
        return nullptr;
    }
    void Link(std::string_view a, std::string_view b) {
        // A loop is known at both of its ends. The names have to exist, as NodeOf gives null for
        // others.
        NodeOf(a)->loopConnectedBuilderNode = NodeOf(b);
        NodeOf(b)->loopConnectedBuilderNode = NodeOf(a);
    }

    // --- Rooms ---

    PrototypeDungeonRoom* AddRoom(Category category) {
        auto entry = New<WeightedRoom>();
        Ref<DrawnRoom> room = DrawnRoom::Create("Room", {"######", "#....#", "#....#", "#A##A#"});
        room->category = category;
        entry->room = room;
        entry->weight = 1;
        rooms.push_back(entry);
        return room;
    }
    PrototypeDungeonRoom* Choose(Category category, int exits = 1) {
        auto node = New<BuilderFlowNode>(New<DungeonFlowNode>());
        PrototypeDungeonRoom* room = builder->GetAvailableRoom(category, exits, rooms);
        // Assigning is what makes the builder count the room as used. Without it, neither
        // duplicates nor limits would show in the next choice.
        if (room) builder->AssignRoom(node, room);
        return room;
    }

    Ref<DungeonFlow> flow = New<DungeonFlow>();
    Ref<LoopFlowBuilder> builder = New<LoopFlowBuilder>(flow);
    std::vector<Ref<WeightedRoom>> rooms;
};

TEST_F(LoopFlowBuilderTest, TreesTurnAndFallApart) {
    std::string_view text = "a(b(cd(efg))h)";
    Ref<BuilderFlowNode> root = MakeTree(text);
    // Node d has the most neighbors, its parent b and the children e, f and g. With d on top, b
    // becomes its child and a the child of b, so the links on the way up to the old root are
    // turned around.
    BuilderFlowNode* newRoot = LoopFlowBuilder::RerootTreeAtHighestConnectivity(root);
    EXPECT_EQ(ToText(newRoot), "d(efgb(ca(h)))");
    EXPECT_FALSE(newRoot->parentBuilderNode);

    Link("h", "b");  // closes b, a, h
    NodeOf("g")->node->isWarpWingEntrance = true;
    FlowCompositeMetastructure structure = builder->ConvertTreeToCompositeStructure(newRoot);
    // The loop is taken out as a group of its own. What is left falls apart: c hung on b alone and
    // is now by itself, and g is separate as the entrance of a warp wing, so d keeps just e and f.
    EXPECT_EQ(ToText(structure.loopLists), "bha ");
    EXPECT_EQ(ToText(structure.compositeLists), "def g c ");
    EXPECT_TRUE(structure.ContainedInBidirectionalLoop(NodeOf("a")));
    // The structure isn't made anew, so the answer has to follow the flag of the node as it is
    // now.
    NodeOf("h")->node->loopTargetIsOneWay = true;
    EXPECT_FALSE(structure.ContainedInBidirectionalLoop(NodeOf("a")));
}

TEST_F(LoopFlowBuilderTest, RoomsComeTwiceOnlyWhenTheyMust) {
    std::set<PrototypeDungeonRoom*> all = {AddRoom(Category::NORMAL), AddRoom(Category::NORMAL),
                                           AddRoom(Category::NORMAL)};
    for (int i = 0; i < 3; ++i) {
        std::set<PrototypeDungeonRoom*> chosen;
        for (int j = 0; j < 3; ++j) chosen.insert(Choose(Category::NORMAL));
        // With three rooms, the first three choices have to be three different ones. The later
        // rounds can only repeat rooms, and still must find one each time.
        if (i == 0) EXPECT_EQ(chosen, all);
        EXPECT_FALSE(chosen.contains(nullptr));
    }
    EXPECT_FALSE(Choose(Category::SECRET));
    EXPECT_TRUE(all.contains(Choose(Category::HUB)));  // for want of a hub
}

TEST_F(LoopFlowBuilderTest, RoomsMustSuit) {
    PrototypeDungeonRoom* trap = AddRoom(Category::NORMAL);
    trap->subCategoryNormal = PrototypeDungeonRoomRoomNormalSubCategory::TRAP;
    // Of the three counts of exits tried here, a trap room is right for two only, where one walks
    // in at one side and out at the other.
    EXPECT_FALSE(Choose(Category::NORMAL, 1));  // they aren't for dead ends
    EXPECT_FALSE(Choose(Category::NORMAL, 3));
    EXPECT_EQ(Choose(Category::NORMAL, 2), trap);

    PrototypeDungeonRoom *shop = AddRoom(Category::SPECIAL), *otherShop = AddRoom(Category::SPECIAL);
    shop->excludedOtherRooms = {otherShop};
    otherShop->excludedOtherRooms = {shop};
    // Whichever comes first rules out the other, so the second choice has to repeat it: a
    // duplicate is better than an excluded room. As both exclude each other, the order of the two
    // calls doesn't matter.
    EXPECT_EQ(Choose(Category::SPECIAL), Choose(Category::SPECIAL));
    shop->excludedOtherRooms.clear();  // which would keep each other

    PrototypeDungeonRoom* secret = AddRoom(Category::SECRET);
    // Duplicates are allowed so that the third choice can fail only because of the limit of two.
    secret->ForceAllowDuplicates = true;
    flow->subtypeRestrictions = {{.baseCategoryRestriction = Category::SECRET, .maximumRoomsOfSubtype = 2}};
    EXPECT_TRUE(Choose(Category::SECRET));
    EXPECT_TRUE(Choose(Category::SECRET));
    EXPECT_FALSE(Choose(Category::SECRET));
}
