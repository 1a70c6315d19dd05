/*
 * Base for tests of popups: it builds the back key, the background and server controllers, and
 * then the popup manager from its template. Tests open popups through the manager, press keys
 * through the input, and step the world to see the effect.
 */
#pragma once

#include "engine/WorldTest.h"

#include "cardGames/controllers/CardGamesPopupManager.h"
#include "common/Log.h"
#include "common/controllers/AndroidBackButtonListener.h"
#include "common/controllers/BackgroundController.h"
#include "common/controllers/GameServerManager.h"
#include "engine/content/Assets.h"
#include "engine/data/Xml.h"
#include "engine/scene/Template.h"
#include "engine/ui/Input.h"

// The game's own popup manager, with its templates and the back key. Lines of the log go to the console's.
class PopupTest : public WorldTest {
protected:
    using PopupManager = common::controllers::PopupManager;
    using AddMode = PopupManager::AddMode;

    PopupTest()
    {
        engine::content::SetAssetsFolder(ASSETS);
        engine::SceneObject::Make("BackKey")
            ->Add<common::controllers::AndroidBackButtonListener>()
            ->backButtonClosing = true;
        engine::SceneObject::Make("Background")->Add<common::controllers::BackgroundController>();
        engine::SceneObject::Make("GameServer")->Add<common::controllers::GameServerManager>();
        manager =
            engine::Template::Make("services/Popups")->Get<cardGames::controllers::CardGamesPopupManager>();
        // Lets the new objects have a first frame before the test begins.
        world.Step();
    }

    // A view that has no file.
    static engine::TemplatePointer Write(std::string_view xml)
    {
        // Problems of the draft and of the template gather in one list, which must stay empty. The
        // message is put together only on failure, so front() is not reached on an empty list.
        std::vector<std::string> problems;
        const auto draft = engine::Template::ReadDraft(engine::data::ParseXml(xml, "test"), problems);
        auto made = std::make_shared<engine::Template>("test", draft, problems);
        EXPECT_TRUE(problems.empty()) << problems.front();
        return made;
    }

    void PressBack()
    {
        // The key takes effect in the frame that follows.
        input.PressKey(engine::render::Key::Back);
        world.Step();
    }
    template <class Popup>
    engine::Ref<Popup> Open() const
    {
        return manager->GetOpenPopup().As<Popup>();
    }

    engine::ui::Input input{world};
    engine::Ref<cardGames::controllers::CardGamesPopupManager> manager;
};
