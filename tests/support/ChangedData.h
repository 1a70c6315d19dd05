/*
 * Points the server's global folder at a temporary copy for the length of a test, so that Write
 * and Change never touch the original data.
 */
#pragma once

#include "server/Files.h"
#include "support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace server {

// Servers that start during the test read a copy of the data, which it can change.
class ChangedData : public testing::Test {
protected:
    ChangedData()
    {
        Restore();
        ServerFolder() = m_folder.path;
    }
    ~ChangedData() override { ServerFolder() = m_original; }

    static void Write(const std::string& name, const Json& data)
    {
        std::ofstream(ServerFolder() + "/data/" + name + ".json") << data.Write();
    }
    static void Change(const std::string& name, const char* member, const Json& value)
    {
        Write(name, ReadData(name + ".json").Set(member, value));
    }
    // Takes all changes back.
    void Restore() const
    {
        // The old copy goes first, since files that a test has added would survive, and copying
        // onto existing files throws.
        std::filesystem::remove_all(m_folder.path + "/data");
        std::filesystem::copy(m_original + "/data", m_folder.path + "/data",
                              std::filesystem::copy_options::recursive);
    }
    std::string Folder() const { return m_folder.path; }

private:
    const TemporaryFolder m_folder;
    // Initialized before the constructor's body redirects ServerFolder(), so it holds the folder
    // to copy from and to return to.
    const std::string m_original = ServerFolder();
};

}
