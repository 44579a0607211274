#include "ui/PTZ/PTZControlWnd.h"

CPTZControlWnd::CPTZControlWnd(QWidget* parent, bool, bool, bool) : QWidget(parent) {}
