#pragma once

#include "engine/object/service.h"

namespace zel {

// Whole files in the player's folder. A write that is cut off leaves the old file.
class SysLocalStorage : public Singleton<SysLocalStorage> {
    COMPONENT(SysLocalStorage, Singleton<SysLocalStorage>)

    static std::string MakeAbsolutePath(const std::string& file_name);
    bool IsExist(const std::string& file_name) const;
    std::optional<std::string> ReadFile(const std::string& file_name) const;
    // Beside the game. Nothing happens for an empty buffer.
    void WriteFile(const std::string& file_name, const std::string& file_buf);
    void DeleteFile(const std::string& file_name);
    std::vector<std::string> GetFiles(const std::string& dir_name, const std::string& file_name_filter = "*") const;

  protected:
    void Initialize() override {}
};

namespace Sys {
inline Ref<SysLocalStorage> LS() { return SysLocalStorage::WFI(); }
}  // namespace Sys

}  // namespace zel
