#pragma once

#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

// Makes a view from XML, for tests that need one which the game doesn't ship.
inline engine::TemplatePointer ReadTemplate(const char* xml)
{
    std::vector<std::string> problems;
    const auto root = engine::data::ParseXml(xml, "test.xml");
    const auto draft = engine::Template::ReadDraft(root, problems);
    const auto view = std::make_shared<const engine::Template>("test", draft, problems);
    EXPECT_EQ(problems, std::vector<std::string>());
    return view;
}
