#pragma once
#include "Quorvex/ShowCard/AddFace/AddFaceWnd.h"
#include <QComboBox>
#include <QPushButton>
#include <QTimer>

// Answers the form for a new face, as soon as the window has opened it: the first library takes the face.
inline void addFaceWhenAsked(QWidget* window)
{
    auto* watch = new QTimer(window);
    QObject::connect(watch, &QTimer::timeout, window, [=] {
        auto* form = window->findChild<quorvex::CAddFaceWnd*>();
        if (!form || !form->isActiveWindow()) return;
        watch->stop();
        form->findChild<QComboBox*>("m_pCboxFaceLib")->setCurrentIndex(0);
        QTimer::singleShot(0, form->findChild<QPushButton*>("m_pAddFaceBtn"), &QPushButton::click);
    });
    watch->start(10);
}
