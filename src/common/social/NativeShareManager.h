#pragma once

#include <string>

namespace common {

// The ways of handing a text to another program.
class NativeShareManager {
public:
    // Opens the share sheet. A machine without one copies the text, a toast says so, and this returns false.
    static bool ShowNativeAndroidShare(const std::string& body);

    // Addresses that open a prepared message. The hosts of the last two come from the configuration.
    static std::string MailAddress(const std::string& title, const std::string& body);
    static std::string WebMailAddress(const std::string& title, const std::string& body);
    static std::string TweetAddress(const std::string& text);
};

}
