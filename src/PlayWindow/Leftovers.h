// What a client leaves behind that was killed, or whose computer has lost its power, and what the next one makes of it.
// Files that a running client still needs are locked.
#pragma once
#include <QFile>
#include <memory>

namespace KestPlayWindow {

struct MediaOwner;

inline constexpr char unfinishedEnding[] = ".part"; // of downloads that aren't complete

bool LockFile(const QFile& file); // until it is closed; false: somebody holds it

// Notes beside the records whose one is being written, for as long as the answer lives. Comes back at once.
std::shared_ptr<void> NoteRecord(const MediaOwner& media);

// Files the records that others have left in the capture folder, and removes their unfinished downloads. Comes back at
// once. GUI thread.
void TidyUp();

} // namespace KestPlayWindow
