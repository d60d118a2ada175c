/*
 * Builds small canvases from text and checks what FindScreenFaults complains about. Each case of
 * the first test pairs an arrangement with a part of the message it must cause, or with no text
 * where nothing may be found. The second test also passes a screen density, so that sizes are
 * judged in millimetres.
 */
#include "playtest/ScreenFaults.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../engine/widgets/TestCanvas.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(ScreenFaultsTest, NamesWhatCannotBeReadOrPressed) {
    const char* cases[][2] = {
        {"{name: A, components: [Image: {size: [400, 80]}], children: [{name: Text, components: [Label: {text: Fits, "
         "size: [300, 60]}]}]}",
         ""},
        {"{name: A, components: [Image: {size: [60, 80]}], children: [{name: Text, components: [Label: {text: Far too "
         "long, wraps: false, size: [60, 60]}]}]}",
         "'Far too long' sticks out of"},
        {"{name: A, components: [Label: {text: One, size: [300, 60]}]}, {name: B, components: [Label: {text: Two, "
         "size: [300, 60]}]}",
         "'Two' lies over 'One'"},
        {"{name: A, components: [Image: {size: [200, 80]}, Button]}, {name: B, components: [Image: {size: [100, 40]}]}",
         "A lies below"},
        // A window before it.
        {"{name: A, components: [Image: {size: [200, 80]}, Button]}, {name: B, components: [Image: {size: [900, "
         "600]}]}",
         ""}};
    for (const auto& [children, fault] : cases) {
        TestCanvas test(Format("name: Root\ncomponents: [LayoutRect]\nchildren: [{0}]", children));
        // A single matcher in ElementsAre asks for exactly one fault, so a second complaint about
        // the same arrangement fails too.
        if (*fault)
            EXPECT_THAT(FindScreenFaults(), ElementsAre(HasSubstr(fault)));
        else
            EXPECT_THAT(FindScreenFaults(), IsEmpty());
        // FindScreenFaults is not told which canvas to look at, so this one has to be gone before
        // the next case is built.
        test.canvas->gameObject()->Destroy();
        RunFrames();
    }
}

TEST(ScreenFaultsTest, MeasuresWhatFingersPress) {
    TestCanvas test(
        "name: Root\ncomponents: [LayoutRect]\nchildren: [{name: A, components: [Image: {size: [200, 80]}, Button]}]");
    EXPECT_THAT(FindScreenFaults(254), IsEmpty());  // 8 mm
    // The shorter side decides: 80 pixels at 508 to the inch are 80 / 508 * 25.4 = 4 mm.
    EXPECT_THAT(FindScreenFaults(508), ElementsAre(HasSubstr("A is 4.0 mm")));
}
