// Film files that any player opens: H.264 in an MP4 file. Whatever fails throws std::runtime_error with the reason:
// std::system_error when it is not the film's fault.
#pragma once
#include <QImage>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace Mediora {

struct FilmWriter {                                                    // used by one thread at a time
    virtual ~FilmWriter() = default;                                   // without Close the last two seconds are missing
    virtual void Add(const QImage& picture, int64_t milliseconds) = 0; // since the beginning, later than the last one
    virtual void Rest() = 0; // lets go of its file until the next picture comes
    virtual void Close() = 0;
};

struct FilmReader { // used by one thread
    virtual ~FilmReader() = default;
    virtual int64_t GetBegin() const = 0; // in seconds since 1970
    virtual int64_t GetEnd() const = 0;
    virtual QImage ReadPicture() = 0; // the next one; null at the end
};

struct FilmRate { // of each second
    int pictures = 25;
    int bytes = 0; // whatever it shows; 0: as many as it needs
};

// The video libraries behind it would make every program start 40 ms later: they are loaded on the first use.
struct FilmLibrary { // any thread
    static const FilmLibrary& Instance();
    virtual std::unique_ptr<FilmWriter> Write(
        const std::string& path, QSize size, int64_t begin, const FilmRate& rate = {}) const = 0;
    virtual std::unique_ptr<FilmReader> Read(const std::string& path) const = 0; // a WAV file has no pictures
    // Writes the film into an AVI file, without its sound. False: goesOn has ended it, which an exception may do, too.
    virtual bool Convert(
        const std::string& source, const std::string& target, const std::function<bool()>& goesOn) const = 0;

    // Writes a film with the sound of a WAV file that has one channel of 16 bits. It asks whether to go on, and may be
    // ended by an exception.
    virtual void Join(const std::string& film, const std::string& sound, const std::string& target,
        const std::function<void()>& goOn) const = 0;

protected:
    ~FilmLibrary() = default;
};

} // namespace Mediora
