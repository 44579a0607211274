/*
 * Checks how changes of the site's settings become signals for play windows, and what starting and
 * ending the host does to them. Site and context are singletons that the tests share, so cleanup()
 * ends the host after each test. listen() connects to the manager that init() returns, and
 * heardOfChanges() reports what arrived while the settings were being set.
 */
#include "Fundo/Fundo.h"
#include "Hubrix/Hubrix.h"
#include "Hubstore/Hubstore.h"
#include "KestGUIToolkit/Singletons.h"
#include "PlayWindow/PlayWndHostContext.h"
#include "PlayWindow/PublicSignalManager.h"
#include "Site/Site.h"
#include <QTest>

using namespace KestPlayWindow;

class PlayWndHostContextTest : public QObject {
    Q_OBJECT

    site::Site* const m_site = site::Site::Instance();
    const CPlayWndHostContext* const m_context = Fundo::CSingleton<CPlayWndHostContext>::Instance();
    QStringList m_heard;

    // No slot, so Qt Test doesn't call it before each test; the tests do so themselves.
    static CPublicSignalManager* init()
    {
        return InitPlayWindowHost(
            std::make_shared<hubrix::CGroupManagerDeletage>(), std::make_shared<hubstore::CLocalDataManagerDelegate>());
    }
    void listen(CPublicSignalManager* manager)
    {
        m_heard.clear();
        connect(manager, &CPublicSignalManager::SignalScaleTypeChanged, this, [this] { m_heard << "scale"; });
        connect(manager, &CPublicSignalManager::SignalEnablePlayWindowToolBarChanged, this,
            [this](bool on) { m_heard << (on ? "bar on" : "bar off"); });
        connect(manager, &CPublicSignalManager::SignalCustomPlayWindowToolBarChanged, this,
            [this](const kest7310::ToolbarStruct& bar) {
                m_heard << QString("buttons %1%2%3").arg(bar.show[0]).arg(bar.show[1]).arg(bar.show[2]);
            });
    }
    QStringList heardOfChanges()
    {
        m_heard.clear();
        m_site->SetSetting("scaleMode", 1);
        m_site->SetSetting("playWindowToolBar", false);
        m_site->SetSetting("toolBarButtons", QVariantList{4}); // it stands second
        // No signal belongs to this one, so the four changes give three entries.
        m_site->SetSetting("another", 1);
        return m_heard;
    }

private slots:
    void cleanup() { UninitPlayWindowHost(); }

    void settingsBecomeSignals()
    {
        listen(init());
        QCOMPARE(heardOfChanges(), QStringList({"scale", "bar off", "buttons 010"}));
    }

    void secondDashboard()
    {
        CPublicSignalManager* manager = init();
        listen(manager);
        QCOMPARE(init(), manager); // windows of the first one still listen to it
        // Three and not six: the second start must not connect the settings once more.
        QCOMPARE(heardOfChanges().size(), 3);
    }

    void nothingAfterTheEnd()
    {
        QPointer<CPublicSignalManager> manager = init();
        listen(manager);
        UninitPlayWindowHost();
        // The QPointer is null only once the manager is destroyed, which must have happened before
        // UninitPlayWindowHost() returns.
        QVERIFY(!manager);
        QVERIFY(!m_context->GetElementManager() && !m_context->GetLocalDataManager());
        QVERIFY(!m_context->GetVideoSystemConfig() && !m_context->GetToolbarConfig());
        QCOMPARE(heardOfChanges(), QStringList());

        // The former connections went with the former manager, so a new start needs a new
        // listen().
        listen(init());
        QCOMPARE(heardOfChanges().size(), 3);
    }

    void hostWithoutSettings()
    {
        QVERIFY(InitPlayWindowHost(nullptr, nullptr));
        QCOMPARE(heardOfChanges(), QStringList());
    }
};

QTEST_MAIN(PlayWndHostContextTest)
#include "PlayWndHostContextTest.moc"
