// Each user of a machine has a game server of their own. It leaves word where it listens as long as it runs.
#pragma once

#include <string>

namespace zel {

// Of the server that runs for this user; an address where nobody listens when there is none.
std::string OwnServerUrl();

class OwnServerNotice {
  public:
    explicit OwnServerNotice(int port);
    ~OwnServerNotice();
    OwnServerNotice(const OwnServerNotice&) = delete;

  private:
    int m_File;
};

}  // namespace zel
