/*
 * Writes the current state as XML to a file and invokes saved only when the write succeeded.
 */
#include "start/save_game_to_file.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"
#include "start/data_player_perfs.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(SaveGameToFile)

void SaveGameToFile::Save() {
    // The UTF-8 mark has to be the first bytes of the file.
    constexpr const char* byteOrderMark = "\xEF\xBB\xBF";
    const std::string text = DataPlayerPerfs::CreateCurrentState().SerializeToXML(false);
    if (!Files::Write(Files::DataDirectory() + "/" + fileName, byteOrderMark + text))
        return Log::Error("Error saving file {}", fileName);
    saved.Invoke();
}

} // namespace game
