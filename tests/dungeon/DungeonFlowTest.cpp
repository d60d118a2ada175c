/*
 * Checks how a dungeon flow, a tree of nodes linked by guid, is turned into the rooms to build.
 * Add hangs nodes into the flow and ChildrenOf asks the flow which children it would build, then
 * writes their names as one string to compare. The flow and its builder live as long as one test,
 * and the builder remembers which subchains were used, so the order of calls within a test
 * matters. Further tests cover editing the links, loading a flow from content and choosing rooms
 * by weight.
 */
#include "dungeon/flow/DungeonFlow.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "core/OrvikRandom.h"
#include "dungeon/flow/DungeonFlowNode.h"
#include "dungeon/flow/FlowNodeBuildData.h"
#include "dungeon/flow/LoopFlowBuilder.h"
#include "dungeon/prototypes/DungeonPrerequisite.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/content/Pack.h"
#include "engine/content/Resources.h"

using Category = PrototypeDungeonRoomRoomCategory;

class DungeonFlowTest : public testing::Test {
protected:
    // A fixed seed makes the random choices the same in each run. The generator is shared, so the
    // destructor drops it again and later tests don't go on from this seed.
    DungeonFlowTest() { OrvikRandom::InitializeWithSeed(1); }
    ~DungeonFlowTest() override { OrvikRandom::GeneratorRandom().reset(); }

    DungeonFlowNode* Add(std::string guid, DungeonFlowNode* parent = nullptr) {
        auto node = New<DungeonFlowNode>();
        // The guid has to be there before the node joins the flow, because parents and children
        // refer to each other by it.
        node->guidAsString = std::move(guid);
        flow->AddNodeToFlow(node, parent);
        return node;
    }
    // The names of the nodes that hang below one, and for chains one for each room.
    std::string ChildrenOf(DungeonFlowNode* node) {
        // A fresh parent is made for each call, but the builder is the fixture's, so asking twice
        // can give different answers once copies of a subchain are limited.
        auto parent = New<BuilderFlowNode>(node);
        std::string names;
        for (const auto& child : flow->NewGetNodeChildrenToBuild(parent, builder)) {
            EXPECT_EQ(child->parentBuilderNode, parent.Get());
            // A chain is returned as its first room only, with the others hanging below one
            // another. Following the first child lists a chain of three as its name three times.
            for (const BuilderFlowNode* at = child; at;
                 at = at->childBuilderNodes ? at->childBuilderNodes->front().Get() : nullptr)
                names += at->node->guidAsString + " ";
        }
        return names;
    }

    Ref<DungeonFlow> flow = New<DungeonFlow>();
    Ref<LoopFlowBuilder> builder = New<LoopFlowBuilder>(flow);
};

TEST_F(DungeonFlowTest, SaysWhatHangsBelowANode) {
    DungeonFlowNode* first = Add("first");
    Add("always", first);
    // A negative chance rules the node out, whatever the random number is.
    Add("never", first)->percentChance = -1;
    EXPECT_EQ(ChildrenOf(first), "always ");

    DungeonFlowNode* chain = Add("chain", first);
    chain->nodeExpands = true;
    // Each use of the rule turns one n into two and so adds a room. With minimum and maximum both
    // 3 the chain comes out as exactly three rooms.
    chain->chainRules = {{.form = "n", .target = "nn"}};
    chain->minChainLength = chain->maxChainLength = 3;
    EXPECT_EQ(ChildrenOf(first), "always chain chain chain ");
    // No rule can lengthen "c", so a single room comes out although the minimum is still 3; the
    // growth must stop rather than wait for that length.
    chain->initialChainPrototype = "c";  // which no rule fits
    EXPECT_EQ(ChildrenOf(first), "always chain ");
}

TEST_F(DungeonFlowTest, SubchainsAreUsedUp) {
    DungeonFlowNode* first = Add("first");
    for (const char* name : {"one", "two"}) {
        DungeonFlowNode* standin = Add(name, first);
        standin->nodeType = DungeonFlowNodeControlNodeType::SUBCHAIN;
        standin->subchainIdentifiers = {"shop"};
    }
    DungeonFlowNode* root = Add("root");
    root->subchainIdentifier = "shop";
    // Both SUBCHAIN nodes are replaced by the root that carries the same identifier, and their own
    // names don't appear.
    EXPECT_EQ(ChildrenOf(first), "root root ");
    root->limitedCopiesOfSubchain = true;
    // The two copies made above count although there was no limit then. Of three, one is left for
    // the next call and none for the one after.
    root->maxCopiesOfSubchain = 3;
    EXPECT_EQ(ChildrenOf(first), "root ");
    EXPECT_EQ(ChildrenOf(first), "");
}

TEST_F(DungeonFlowTest, SelectorsChooseAmongTheirChildren) {
    DungeonFlowNode* first = Add("first");
    DungeonFlowNode* selector = Add("selector", first);
    selector->nodeType = DungeonFlowNodeControlNodeType::SELECTOR;
    selector->minChildrenToBuild = selector->maxChildrenToBuild = 2;
    for (const char* name : {"a", "b", "c"}) Add(name, selector);
    std::set<std::string> seen;
    for (int i = 0; i < 100; ++i) seen.insert(ChildrenOf(first));
    // Two different children out of three in either order make 3 * 2 = 6 results. The selector
    // itself is never built, and 100 draws are plenty to see all six.
    EXPECT_EQ(seen, (std::set<std::string>{"a b ", "a c ", "b a ", "b c ", "c a ", "c b "}));
}

TEST_F(DungeonFlowTest, DepthFirstTheExitComesFirst) {
    DungeonFlowNode* first = Add("first");
    flow->SetFirstNode(first);
    Add("a", first);
    Add("out", Add("b", first))->roomCategory = Category::EXIT;
    DungeonFlow::UsedSubchains used;
    auto children = flow->GetNodeChildrenToBuild(first, used);
    ASSERT_EQ(children.size(), 2u);
    // Node a was added first, but b leads to the exit and is moved to the front.
    EXPECT_EQ(children[0]->node->guidAsString, "b");
    EXPECT_FALSE(flow->IsPartOfSubchain(children[1]->node));

    DungeonFlowNode* cap = Add("cap");
    cap->capSubchain = cap->limitedCopiesOfSubchain = true;
    EXPECT_TRUE(flow->IsPartOfSubchain(cap));
    EXPECT_EQ(flow->GetCapChainRootNodes(used).size(), 1u);
    // One recorded use exhausts this limited subchain, as its maximum was left at the default.
    used[cap] = 1;
    EXPECT_TRUE(flow->GetCapChainRootNodes(used).empty());
}

TEST_F(DungeonFlowTest, LinksStaySound) {
    DungeonFlowNode *a = Add("a"), *b = Add("b", a), *c = Add("c", b);
    flow->ConnectNodes(c, a);  // would close a circle
    // The call would have made a the child of its own grandchild. It is refused, so a is still the
    // root and walking up from c comes to an end.
    EXPECT_EQ(flow->GetRootOfNode(c), a);
    // Repeated calls on the same pair go round: the first sets the target, the second keeps it and
    // the third clears it.
    for (const char* target : {"a", "a", ""}) {
        flow->LoopConnectNodes(c, a);
        EXPECT_EQ(c->loopTargetNodeGuid, target);
    }
    flow->LoopConnectNodes(c, a);
    // Makes c a direct child of a. It has to leave its old parent b, and the loop to a goes too,
    // since the two are now linked anyway.
    flow->ConnectNodes(a, c);
    EXPECT_EQ(c->loopTargetNodeGuid, "");
    EXPECT_TRUE(b->childNodeGuids.empty());
    // Deleting with true takes the descendants along, so removing the root empties the flow.
    flow->DeleteNode(a, true);
    EXPECT_TRUE(flow->AllNodes().empty());
}

TEST_F(DungeonFlowTest, ContentNamesOnlyParents) {
    Pack::Make("flows", {{"Flow.asset.yaml", R"(
type: DungeonFlow
m_nodes:
  - {guidAsString: in, roomCategory: ENTRANCE}
  - {guidAsString: hall, parentNodeGuid: in, roomCategory: HUB}
  - {guidAsString: out, parentNodeGuid: in, roomCategory: EXIT}
)"}});
    // The content gives neither a first node nor lists of children. Loading must find the entrance
    // and derive the children from the parent links, in the order in which the nodes are written.
    flow = Resources::Load<DungeonFlow>("flows:Flow");
    EXPECT_EQ(flow->FirstNode()->roomCategory, Category::ENTRANCE);
    EXPECT_EQ(ChildrenOf(flow->FirstNode()), "hall out ");
}

TEST_F(DungeonFlowTest, TablesOfferRoomsByWeight) {
    auto table = New<GenericRoomTable>(), included = New<GenericRoomTable>();
    auto add = [](GenericRoomTable* to, float weight) {
        auto room = New<WeightedRoom>();
        room->weight = weight;
        to->includedRooms.Add(room);
        return room;
    };
    EXPECT_FALSE(table->SelectByWeight());
    auto never = add(table, 0), often = add(table, 3), rare = add(included, 1), locked = add(included, 100);
    locked->additionalPrerequisites = {{.prerequisiteType = DungeonPrerequisitePrerequisiteType::DEMO_MODE}};
    // The room asks for demo mode, which is off here, so its weight of 100 must not enter the sum.
    locked->additionalPrerequisites[0].requireDemoMode = true;
    table->includedRoomTables = {included};
    std::map<const WeightedRoom*, int> counts;
    for (int i = 0; i < 4000; ++i) ++counts[table->SelectByWeight()];
    // Exactly two keys also means that null was never drawn, as it would have been a third. The
    // weights 3 and 1 share 4000 draws as 3000 and 1000, and 150 is more than five standard
    // deviations.
    EXPECT_EQ(counts.size(), 2u);
    EXPECT_NEAR(counts[often], 3000, 150);
    EXPECT_NEAR(counts[rare], 1000, 150);
    // The compiled list is not filtered: it holds the room of weight 0 and the locked one too, the
    // table's own rooms before the included ones.
    EXPECT_EQ(table->GetCompiledList(), (std::vector<Ref<WeightedRoom>>{never, often, rare, locked}));
}
