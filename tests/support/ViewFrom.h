#pragma once

#include "engine/data/Xml.h"
#include "engine/scene/Template.h"

// Makes a view for a test from its text. A mistake in it fails the test.
inline engine::TemplatePointer ViewFrom(const std::string& xml)
{
    std::vector<std::string> problems;
    auto draft = engine::Template::ReadDraft(engine::data::ParseXml(xml, "test"), problems);
    const auto view = std::make_shared<engine::Template>("test", std::move(draft), problems);
    EXPECT_EQ(problems, std::vector<std::string>());
    return view;
}
