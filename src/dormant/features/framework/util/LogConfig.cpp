/*
 * Reads, changes and rewrites the XML configuration of a log, and passes that log's messages to
 * the console. Each change goes through the whole document: it is parsed from the file, edited as
 * a tree and written back by Save. WriteXml produces the text by walking the tree recursively. The
 * class keeps just the file's name, so every call sees what the file holds at that moment.
 */
#include "dormant/features/framework/util/LogConfig.h"

#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/data/Files.h"

namespace features::framework {

using engine::data::XmlNode;

namespace {

constexpr const char* shippedConfig = "config/TollgroveLogConfig.xml";

// Looks at direct children only and returns the first match or null. The pointer leads into the
// given node, so changes through it change the document.
XmlNode* Child(XmlNode& node, std::string_view name)
{
    const auto found = std::ranges::find(node.children, name, &XmlNode::name);
    return found == node.children.end() ? nullptr : &*found;
}

std::string Escaped(std::string_view text)
{
    std::string escaped;
    for (const char letter : text) {
        // The quotation mark is included because attribute values are written between such marks.
        // Going letter by letter keeps the & of a new entity from being escaped again: a<b gives
        // a&lt;b.
        constexpr std::pair<char, const char*> entities[] = {{'&', "&amp;"}, {'<', "&lt;"}, {'"', "&quot;"}};
        const auto found = std::ranges::find(entities, letter, [](const auto& each) { return each.first; });
        escaped += found == std::end(entities) ? std::string(1, letter) : found->second;
    }
    return escaped;
}

void Write(const XmlNode& node, const std::string& indent, std::string& xml)
{
    xml += indent + "<" + node.name;
    for (const auto& [name, value] : node.attributes)
        xml += Format(" {0}=\"{1}\"", name, Escaped(value));
    if (node.children.empty() && node.text.empty()) {
        xml += "/>\n";
        return;
    }
    // An element with text alone stays on one line, because a line break would become part of its
    // text. Children go on lines of their own, two spaces further in.
    xml += ">" + Escaped(node.text);
    if (!node.children.empty()) {
        xml += "\n";
        for (const XmlNode& child : node.children)
            Write(child, indent + "  ", xml);
        xml += indent;
    }
    xml += "</" + node.name + ">\n";
}

}

void ConsoleAppender::Append(LoggingLevel level, const std::string& renderedEvent)
{
    using engine::console::Level;
    // Levels from Warn up to, but not including, Error become warnings. Those below Warn become
    // notes.
    engine::console::Write(level >= LoggingLevel::Error ? Level::Error
                           : level < LoggingLevel::Warn ? Level::Note
                                                        : Level::Warning,
                           renderedEvent);
}

std::optional<XmlNode> LoadBaseLogConfig()
{
    const auto text = engine::content::ReadAsset(shippedConfig);
    // An absent file is a warning and an unparsable one an error, but the caller gets nullopt for
    // both.
    if (!text) {
        engine::console::Warn("the game ships no configuration of a log");
        return std::nullopt;
    }
    try {
        return engine::data::ParseXml(*text, shippedConfig);
    } catch (const Error& error) {
        engine::console::Error(
            Format("Got an exception while trying to load base config: {0}", error.what()));
        return std::nullopt;
    }
}

std::string WriteXml(const XmlNode& node)
{
    std::string xml;
    Write(node, "", xml);
    return xml;
}

XmlNode TollgroveLogXML::GetXMLDocument() const
{
    return engine::data::ParseXml(engine::data::ReadFile(m_file).value_or(""), m_file);
}

bool TollgroveLogXML::AppenderExistsInXMLFile(const std::string& appenderClassName) const
{
    return std::ranges::any_of(GetXMLDocument().children, [&](const XmlNode& node) {
        // Find gives a null pointer if the attribute is absent, hence the check before the
        // comparison.
        const std::string* name = node.Find("name");
        return node.name == "appender" && name && *name == appenderClassName;
    });
}

void TollgroveLogXML::AddAppender(const std::string& appenderClassName,
                                  const std::string& appenderClassPath) const
{
    if (AppenderExistsInXMLFile(appenderClassName))
        return;
    XmlNode document = GetXMLDocument();
    // The values are put into markup that is parsed at once, so they need escaping here. The
    // parser undoes it, and WriteXml escapes them again when saving.
    const auto make = [this, name = Escaped(appenderClassName),
                       type = Escaped(appenderClassPath)](const char* pattern) {
        return engine::data::ParseXml(Format(pattern, name, type), m_file);
    };
    // Doubled braces are literal ones for Format: {{1}} ends up as {1} in the file, whereas {0}
    // and {1} take the name and the type.
    document.children.push_back(make(R"(<appender name="{0}" type="{1}"><layout type="pattern">
        <param name="ConversionPattern" value="%date{{dd/MM/yyyy HH:mm:ss:fff}} - %-5p - %c{{1}}:%L - %m%n"/>
        </layout></appender>)"));
    // Root is looked up after the push_back, which may move the elements that an earlier pointer
    // would refer to. Without a root, the appender is saved with no reference to it.
    if (XmlNode* root = Child(document, "root"))
        root->children.push_back(make(R"(<appender-ref ref="{0}"/>)"));
    Save(document);
}

void TollgroveLogXML::SetLoggingLevel(const std::string& newValue) const
{
    Save(GetXMLDocWithMyLoggingLevel(newValue));
}

XmlNode TollgroveLogXML::GetXMLDocWithMyLoggingLevel(const std::string& logLevel) const
{
    XmlNode document = GetXMLDocument();
    XmlNode* root = Child(document, "root");
    XmlNode* level = root ? Child(*root, "level") : nullptr;
    // Replaces the value of the first attribute, whatever its name: <level value="INFO"/> takes
    // the new level there. If root, level or attribute is absent, the document stays as it was.
    if (level && !level->attributes.empty())
        level->attributes.front().value = logLevel;
    return document;
}

void TollgroveLogXML::Save(const XmlNode& document) const
{
    engine::data::WriteFile(m_file, WriteXml(document));
}

}
