// The settings of a log that is configured by an XML file, for a host that has one besides TollgroveLogger.
#pragma once

#include "engine/data/Xml.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

// Writes the messages of that log to the engine's console.
struct ConsoleAppender {
    static void Append(LoggingLevel level, const std::string& renderedEvent);
};

// Reads the file that the game ships, and logs it. Returns nullopt, with a log message, if it can't be read.
std::optional<engine::data::XmlNode> LoadBaseLogConfig();

// Changes such a file in the data folder.
class TollgroveLogXML {
public:
    explicit TollgroveLogXML(std::string file) : m_file(std::move(file)) {}

    engine::data::XmlNode GetXMLDocument() const; // throws an Error if it can't be read
    bool AppenderExistsInXMLFile(const std::string& appenderClassName) const;
    // Does nothing if there is an appender with this name.
    void AddAppender(const std::string& appenderClassName, const std::string& appenderClassPath) const;
    void SetLoggingLevel(const std::string& newValue) const;
    engine::data::XmlNode GetXMLDocWithMyLoggingLevel(const std::string& logLevel) const; // changes no file

private:
    void Save(const engine::data::XmlNode& document) const;

    std::string m_file;
};

std::string WriteXml(const engine::data::XmlNode& node);

}
