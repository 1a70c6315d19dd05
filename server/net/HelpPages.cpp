#include "server/net/HelpPages.h"

#include "server/Files.h"

namespace server {

HttpReply HelpPageAt(const std::string& path)
{
    static const Json pages = ReadData("pages.json");
    const Json& page = pages[path];
    if (!page)
        return {"", 404};
    const std::string title = page["title"].Text();
    std::string html = "<!DOCTYPE html><title>" + title + "</title><h1>" + title + "</h1>";
    for (const Json& paragraph : page["paragraphs"])
        html += "<p>" + paragraph.Text() + "</p>";
    return {html, 200, "text/html; charset=utf-8"};
}

}
