// One object of a class for the whole process, for objects that belong to the GUI.
// A class of the host must be the same object in the program and every plug-in: below the class its header declares the
// specialisation of what its source file defines, s_object or Instance.
#pragma once
#include <QObject>
#include <QPointer>

namespace KestGUIToolkit {

template <class T> class CObjectSingleton { // for QObjects, which somebody else may own and delete; GUI thread
public:
    static T* Instance(QObject* parent = nullptr) // the living object, else a new one with that parent
    {
        if (!s_object) s_object = new T(parent);
        return s_object;
    }
    static void CreateInstance() { Instance(); }
    static T* Current() { return s_object; } // the living object or null: for destructors and callbacks
    static void DestroyInstance() { delete s_object; }

private:
    static QPointer<T> s_object;
};
template <class T> QPointer<T> CObjectSingleton<T>::s_object;

template <class T> class CUiSingleton { // made on the first call, deleted when its library goes; also a base of T
public:
    virtual ~CUiSingleton() = default;
    static T* Instance()
    {
        static T instance;
        return &instance;
    }
};

} // namespace KestGUIToolkit
