// Links from outside that lead into the game: "zelvane://open/browser?url=https%3A%2F%2Fexample.com" opens a page.
#pragma once

#include "engine/object/service.h"

namespace zel {

class ProcessDeepLinkMngr : public Singleton<ProcessDeepLinkMngr> {
    COMPONENT(ProcessDeepLinkMngr, Singleton<ProcessDeepLinkMngr>)
    std::string deeplinkURL = "[none]";  // the last one

    void onDeepLinkActivated(const std::string& url);

  protected:
    void Initialize() override;
};

}  // namespace zel
