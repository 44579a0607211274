// What a client leaves behind that was killed, or whose computer has lost its power, and what the next one makes of it.
// Files that a running client still needs are locked.
#pragma once
#include <QFile>
#include <memory>

class QRegularExpression;

namespace KestPlayWindow {

struct MediaOwner;

inline constexpr char unfinishedEnding[] = ".part"; // of files that aren't complete

// Makes a file that isn't complete yet. It is locked until it is closed: nobody takes it for a leftover. False: it is
// there, or can't be made.
bool MakeUnfinished(QFile& file);
// Closes such a file while it waits, as that of a paused download does. As long as this client runs, nobody takes it
// for a leftover.
void SetAside(QFile& file);
bool TakeAgain(QFile& file); // opens and locks it; false: somebody has deleted it
// Removes what others have left in a folder, under such names.
void RemoveUnfinished(const QString& folder, const QRegularExpression& names);

// Notes beside the records whose one is being written, for as long as the answer lives. Comes back at once.
std::shared_ptr<void> NoteRecord(const MediaOwner& media);

// Files the records that others have left in the capture folder, and removes their unfinished downloads. Comes back at
// once. GUI thread.
void TidyUp();

} // namespace KestPlayWindow
