/*
 * Turns template text into live scene objects for the tests of the user interface. The assets
 * folder is set before a test makes anything, and a test fails if messages remain in m_console
 * when it ends.
 */
#pragma once

#include "engine/WorldTest.h"

#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

// A world whose objects are written in template syntax.
class UiTest : public WorldTest {
protected:
    UiTest() { engine::content::SetAssetsFolder(assetsFolder); }
    // The text after << is evaluated only on failure, so front() is not called on an empty
    // console.
    ~UiTest() override { EXPECT_TRUE(m_console.empty()) << m_console.front(); }

    engine::Ref<engine::SceneObject> Make(std::string_view xml)
    {
        std::vector<std::string> problems;
        const auto draft = engine::Template::ReadDraft(engine::data::ParseXml(xml, "test"), problems);
        const engine::Template made("test", draft, problems);
        EXPECT_TRUE(problems.empty()) << problems.front();
        return made.Make();
    }
};
