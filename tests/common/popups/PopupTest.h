/*
 * Sets up the world that the popup tests run in: a few service objects, and the popup manager made
 * from the game's own template. A test opens popups through m_manager, moves time on with m_world
 * and sends keys through m_input. The constructor sets the assets folder before it makes the
 * template by name.
 */
#pragma once

#include "engine/WorldTest.h"

#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "common/services/BackgroundController.h"
#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"
#include "engine/ui/Input.h"

// The game's own popup manager, with its templates and the back key. Log messages go to the console.
class PopupTest : public WorldTest {
protected:
    using PopupManager = common::PopupManager;
    using AddMode = PopupManager::AddMode;

    PopupTest()
    {
        engine::content::SetAssetsFolder(assetsFolder);
        engine::SceneObject::Make("BackKey")->Add<common::AndroidBackButtonListener>()->backButtonClosing =
            true;
        engine::SceneObject::Make("Background")->Add<common::BackgroundController>();
        engine::SceneObject::Make("GameServer")->Add<common::GameServerManager>();
        m_manager = engine::Template::Make("services/Popups")->Get<cardGames::CardGamesPopupManager>();
        m_world.Step();
    }

    // A view that has no file.
    static engine::TemplatePointer Write(std::string_view xml)
    {
        std::vector<std::string> problems;
        const auto draft = engine::Template::ReadDraft(engine::data::ParseXml(xml, "test"), problems);
        auto made = std::make_shared<engine::Template>("test", draft, problems);
        // The message after << is evaluated only when the check fails, so front() is never called
        // on an empty list.
        EXPECT_TRUE(problems.empty()) << problems.front();
        return made;
    }

    // The key is followed by one step, so two calls are two presses in separate frames.
    void PressBack()
    {
        m_input.PressKey(engine::render::Key::Back);
        m_world.Step();
    }
    // Also serves as a type check, since the result is false for a popup of another type.
    template <class Popup>
    engine::Ref<Popup> Open() const
    {
        return m_manager->GetOpenPopup().As<Popup>();
    }

    engine::ui::Input m_input{m_world};
    engine::Ref<cardGames::CardGamesPopupManager> m_manager;
};
