/*
 * Hands requests for whole files on to the data folder and keeps no state of its own; only writes
 * take another road, through WriteLater.
 */
#include "app/services/local_storage.h"

#include "engine/net/write_later.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysLocalStorage)

std::string SysLocalStorage::MakeAbsolutePath(const std::string& file_name) {
    return fmt::format("{}/{}", DataFolder().Path(), file_name);
}
bool SysLocalStorage::IsExist(const std::string& file_name) const { return DataFolder().Has(file_name); }
std::optional<std::string> SysLocalStorage::ReadFile(const std::string& file_name) const {
    return DataFolder().Read(file_name);
}
// An empty buffer leaves a file that is already there as it was, so getting rid of one takes
// DeleteFile.
void SysLocalStorage::WriteFile(const std::string& file_name, const std::string& file_buf) {
    if (!file_buf.empty()) WriteLater(DataFolder(), file_name, file_buf);
}
void SysLocalStorage::DeleteFile(const std::string& file_name) { DataFolder().Delete(file_name); }
std::vector<std::string> SysLocalStorage::GetFiles(const std::string& dir_name,
                                                   const std::string& file_name_filter) const {
    return DataFolder().List(dir_name, file_name_filter);
}

}  // namespace zel
