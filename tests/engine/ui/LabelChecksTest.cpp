/*
 * Lays out small scenes and compares the faults that CheckLabels finds with the expected names.
 * Each scene stands alone: it is made, stepped once so that its layout is settled, checked and
 * destroyed.
 */
#include "engine/ui/UiTest.h"

#include "engine/scene/Screen.h"
#include "engine/ui/LabelChecks.h"

namespace {

using LabelChecksTest = UiTest;

TEST_F(LabelChecksTest, FindWhatAPlayerWouldNotice)
{
    engine::Screen::SetWindow(1600, 900);
    const std::string first = R"(<label text="First" size="300 50"/>)";
    const std::string second = R"(<label text="Second" size="300 50"/>)";
    // One line wider than its box: a fault unless a mask cuts it or its checks are skipped.
    const std::string tooWide = R"(<label text="Much too wide" size="80 50" wrap="false" overflow="show"/>)";
    const struct {
        // Some scenes differ little from a faulty one. A label across the screen's edge is a
        // fault, one wholly outside is not. Cutting is accepted where overflow="cut" asks for it.
        // The boxes of First and Below share 50 - 30 = 20 units, which is not yet an overlap. An
        // image between two labels covers the first, so they no longer overlap.
        std::string nodes;
        // Names of the faults in the order found, joined without a gap; empty means none.
        std::string faults;
    } cases[] = {
        {R"(<label text="Two lines fit into this box" size="240 90"/>)", ""},
        {R"(<label text="No size, no limit" size="0 0"/>)", ""},
        {tooWide, "Box"},
        {R"(<label text="one two three four" size="100 40" overflow="show"/>)", "Box"},
        {R"(<object size="80 50"><Mask/>)" + tooWide + "</object>", ""},
        {R"(<label text="On the edge" size="300 50" at="950 0"/>)", "Screen"},
        {R"(<label text="Waiting outside" size="300 50" at="1500 0"/>)", ""},
        {R"(<object size="200 50" at="860 0"><Mask/><label text="In a list" size="300 50" at="90 0"/></object>)",
         ""},
        {R"(<label text="125" size="40 90" overflow="show"/>)", "Words"},
        {R"(<rich-label text="&lt;b>one&lt;/b> two" size="70 90" overflow="show"/>)", ""},
        {R"(<label text="Too small" fontSize="16" size="300 50"/>)", "Size"},
        {R"(<label text="Cut off at the end" size="90 20" wrap="false"/>)", "Cut"},
        {R"(<label text="Cut off at the end" size="90 20" wrap="false" overflow="cut"/>)", ""},
        {R"(<label text="{0} coins" size="300 50"/>)", "Placeholder"},
        {R"(<label text="{braces}" size="300 50"/>)", ""},
        {R"(<label text="&lt;b>Bold&lt;/b>" size="300 50"/>)", "Tags"},
        {R"(<rich-label text="&lt;b>Bold&lt;/b>" size="300 50"/>)", ""},
        {R"(<button text="Contact Support" size="300 76"/>)", ""},
        {R"(<button text="Contact Support" size="200 62"/>)", "Caption"},
        {R"(<button size="240 76"><label style="button" text="Contact Support" anchor="fill"/></button>)",
         "Caption"},
        {R"(<button text="Two&#10;lines" size="240 86"/>)", "Caption"},
        {R"(<button style="round" text="12"/>)", ""},
        {first + second, "Overlap"},
        {first + R"(<label text="Below" size="300 50" at="0 -30"/>)", ""},
        {first + R"(<image size="400 100"/>)" + second, ""},
        {R"(<image size="400 100"/>)" + first + second, "Overlap"},
        {R"(<object><CanvasGroup alpha="0"/>)" + first + "</object>" + second, ""},
        {R"(<SkipLabelChecks/>)" + tooWide + first, ""},
        {R"(<SkipLabelChecks only="Overlap"/>)" + tooWide + first, "Box"},
    };
    for (const auto& [nodes, expected] : cases) {
        const auto root = Make(R"(<object anchor="fill"><Canvas/>)" + nodes + "</object>");
        m_world.Step();
        std::string faults;
        for (const auto& fault : engine::ui::CheckLabels())
            faults += engine::NameOf(fault.check);
        EXPECT_EQ(faults, expected) << nodes;
        // Left standing, its labels would be found again in the next scene.
        root->Destroy();
    }
}

}
