/*
 * Loads libFilm.so once, on the first call, and hands every caller the same library.
 */
#include "Mediora/Film.h"
#include "Fundo/LoadModule.h"

const Mediora::FilmLibrary& Mediora::FilmLibrary::Instance()
{
    static const FilmLibrary* const library =
        reinterpret_cast<const FilmLibrary* (*)()>(Fundo::LoadModule("libFilm.so", "GetFilmLibrary"))();
    return *library;
}
