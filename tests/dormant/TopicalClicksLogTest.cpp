/*
 * Holds a finger on an image inside a popup and checks that its name and its parent's are logged,
 * innermost first. The setting that turns the listening on is loaded before the view is made.
 */
#include "common/services/SettingsTest.h"

#include "dormant/rummy/topicals/TopicalClicksLog.h"
#include "engine/ui/Input.h"
#include "support/ReadTemplate.h"

namespace topicalClicksLogTest {

using TopicalClicksLogTest = SettingsTest;

TEST_F(TopicalClicksLogTest, NamesWhatLiesUnderTheFinger)
{
    engine::ui::Input input(m_world);
    Load(engine::data::Json::Object({{"TopicalListenToClicks", true}}));
    const auto view = ReadTemplate(R"(
        <object name="Popup"><Canvas/><TopicalClicksLog/><image name="Chest" size="200 200"/></object>)")
                          ->Make();
    input.Press(view->Find("Chest"));
    m_world.Run(0.6);
    EXPECT_TRUE(Logged("Chest,Popup"));
}

}
