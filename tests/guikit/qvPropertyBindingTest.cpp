/*
 * Checks the bindings that keep a member of one component equal to a member of another. The plain
 * binding compares values frame by frame, the event-driven one copies when an event is raised, and
 * the proxy one binds again whenever its proxy is given another object. All tests use the same
 * small component as source and target, so conversions between int, float and string are covered
 * on the way.
 */
#include "guikit/qvPropertyBinding.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "guikit/qvDataObjectProxy.h"
#include "guikit/qvEventDrivenPropertyBinding.h"
#include "guikit/qvProxyPropertyBinding.h"

namespace {
class Gauge : public Component {
public:
    Event<void(Gauge*)> Changed;
    int count = 0;
    float level = 0;
    std::string text;
};
CLASS(Gauge, Component, count, level, text);
EVENTS(Gauge, Changed);

Gauge* AddGauge() { return GameObject::Create()->AddComponent<Gauge>(); }
}  // namespace

TEST(qvPropertyBindingTest, ShowsValuesAsTextsAndReadsThemBack) {
    Gauge *source = AddGauge(), *target = AddGauge();
    source->count = 3;
    auto* binding = source->gameObject()->AddComponent<qvPropertyBinding>();
    binding->DataSource = {source, "count"};
    binding->DataTarget = {target, "text"};
    binding->FormatString = "{0} coins";
    binding->Bind();
    EXPECT_EQ(target->text, "3 coins");
    source->count = 4;
    RunFrames();
    EXPECT_EQ(target->text, "4 coins");
    // Without TwoWay a change of the target goes nowhere; the source keeps its 4.
    target->text = "none";
    RunFrames();
    EXPECT_EQ(source->count, 4);
    binding->SetEnabled(false);
    EXPECT_FALSE(binding->IsBound());

    // What is being typed stays as it is.
    Gauge* typed = AddGauge();
    qvPropertyBinding* number = qvPropertyBinding::Bind(source, "level", typed, "text");
    number->TwoWay = true;
    // "2." reads as 2, which would be written back as "2" and swallow the point before the 5 can
    // be typed. The text must therefore survive several frames while it still reads as the value
    // of the source.
    for (const char* text : {"2", "2.", "2.5"}) {
        typed->text = text;
        RunFrames(3);
        EXPECT_EQ(typed->text, text);
    }
    EXPECT_EQ(source->level, 2.5f);
    // Both ends change within one frame, and the source wins.
    source->level = 1;
    typed->text = "7";
    RunFrames();
    EXPECT_EQ(typed->text, "1");
}

TEST(qvPropertyBindingTest, TellsWhatIsWrong) {
    Gauge* gauge = AddGauge();
    ExpectError("Invalid data binding configuration - Source:Gauge.count, Target:Gauge.nothing");
    EXPECT_FALSE(qvPropertyBinding::Bind(gauge, "count", gauge, "nothing")->IsBound());
    // A missing name throws at once, while an unknown one is only logged and leaves the binding
    // unbound.
    EXPECT_THROW(qvPropertyBinding::Bind(gauge, "", gauge, "text"), std::invalid_argument);

    auto* binding = GameObject::Create()->AddComponent<qvPropertyBinding>();
    EXPECT_EQ(binding->ToString(), "Bind [null].[null] -> [null].[null]");
    binding->DataSource = {gauge, "count"};
    binding->DataTarget = {gauge, "text"};
    // The unclosed brace makes formatting fail. The plain value is shown instead, and the binding
    // switches itself off.
    binding->FormatString = "{0";
    ExpectError("Bind Gauge.count -> Gauge.text");
    binding->Bind();
    EXPECT_EQ(gauge->text, "0");
    EXPECT_FALSE(binding->IsEnabled());
    EXPECT_FALSE(binding->IsBound());
}

TEST(qvPropertyBindingTest, CopiesWhenEventsTellOfChanges) {
    Gauge *source = AddGauge(), *target = AddGauge();
    auto* binding = qvEventDrivenPropertyBinding::Bind(source, "count", "Changed", target, "level", "Changed");
    EXPECT_TRUE(binding->IsBound());
    source->count = 5;
    RunFrames();
    // A frame alone copies nothing here; the value waits for the event.
    EXPECT_EQ(target->level, 0);
    source->Changed(source);
    EXPECT_EQ(target->level, 5);
    target->level = 6;
    target->Changed(target);
    EXPECT_EQ(source->count, 6);
    binding->Unbind();
    source->count = 7;
    source->Changed(source);
    EXPECT_EQ(target->level, 6);

    // With a blank event name there is nothing to follow, so Bind copies the 7 once and stays
    // unbound.
    binding->SourceEventName = " ";
    binding->Bind();
    EXPECT_EQ(target->level, 7);
    EXPECT_FALSE(binding->IsBound());
    source->gameObject()->DestroyNow();
}

TEST(qvPropertyBindingTest, FollowsTheObjectOfAProxy) {
    Gauge *first = AddGauge(), *second = AddGauge(), *target = AddGauge();
    first->count = 1;
    second->count = 2;
    GameObject* object = GameObject::Create();
    auto* proxy = object->AddComponent<qvDataObjectProxy>();
    proxy->typeName = "Gauge";
    auto* binding = object->AddComponent<qvProxyPropertyBinding>();
    binding->DataSource = {proxy, "count"};
    binding->DataTarget = {target, "level"};
    binding->Bind();
    EXPECT_FALSE(binding->IsBound());
    // No frame runs in this loop: SetData has to rebind and copy by itself.
    for (Gauge* data : {first, second}) {
        proxy->SetData(data);
        EXPECT_TRUE(binding->IsBound());
        EXPECT_EQ(target->level, data->count);
    }
    // Changes within the held object are picked up by the next frame, as with a plain binding.
    second->count = 9;
    RunFrames();
    EXPECT_EQ(target->level, 9);
    proxy->SetData(nullptr);
    EXPECT_FALSE(binding->IsBound());
    proxy->SetData(first);
    EXPECT_EQ(target->level, 1);
}
