#include <algorithm>
#include <cstdio>
#include <future>

#include "app/login/package.h"
#include "app/login/start.h"
#include "cache/account.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "platform/device/archive.h"
#include "platform/device/files.h"
#include "platform/net/http.h"
#include "tables/load.h"
#include "tables/text.h"

// Checks the version, brings the client up to date package by package, and lets the player into the game.
class UIUpdate : public UIBase {
    struct Package {
        std::string url, md5;
        std::string url_ion;     // address of a text that names the package's version
        std::string ion, ion_s;  // the package's version as the server names it, and the one it updates
        int64_t size;
    };

    std::vector<Package> downFiles;
    std::vector<std::string> alreadyFiles;                            // addresses of the packages started so far
    int64_t downLoadFilesSize = 0, tolFileSize = 0, curFileSize = 0;  // of all packages, started ones, current one
    int failures = 0;                                                 // of the current package, in a row
    bool notCheck = false;                                            // the check has run
    bool agreed = false;                                              // to download the packages

    // The package is installed on another thread, so that the animation goes on.
    std::atomic<bool> stop{false};
    std::future<std::string> installing;
    std::function<void(bool done)> installed;

    Node &bar = nodes["LoadingBar_p"], &words = nodes["Text_dec"];

    ~UIUpdate() override { stop = true; }

    void onInit() override {
        for (const char* table : {"TAB_Update", "TAB_Describe"}) loadTabToKeyTab(table);
        if (platform != Platform::Android || !g_sdkChannelId.empty()) return checkDownLoad();
        logLine("start: waits for sdk_setChannelId");
        sdk_getChannelId();
    }

    void update() override {
        if (!g_sdkChannelId.empty()) checkDownLoad();
        if (!installing.valid() || installing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
        const std::string fault = installing.get();
        if (!fault.empty())
            report({"update: ", fault});
        else
            followVersion();
        installed(fault.empty());
    }

    void checkDownLoad() {
        if (std::exchange(notCheck, true)) return;
        downFiles.clear();
        alreadyFiles.clear();
        downLoadFilesSize = tolFileSize = 0;
        const std::string here = g_getVersionId();
        for (const Value& each : g_versionData["up_packages"].items()) {
            if (isLater(here, each["ion_s"].toText())) continue;  // installed already
            const Value& size = each["size"];
            const int64_t bytes = size.is(Value::Kind::Text) ? g_wholeNumber(size.toText()).value_or(0) : size.toInt();
            std::string md5 = each["md5"].toText();
            for (char& letter : md5) letter = char(tolower(uint8_t(letter)));
            downFiles.push_back({each["url"].toText(), md5, each["url_ion"].toText(), each["ion"].toText(),
                                 each["ion_s"].toText(), within(bytes, 0, int64_t(1) << 40)});
        }
        for (const Package& package : downFiles) downLoadFilesSize += package.size;
        switch (versionStep(g_versionData)) {
            case VersionStep::ForcedUpdate:
                return askForUpdate();
            case VersionStep::Packages:
                return askForPackages();
            case VersionStep::EnterGame:
                return leftOver();
        }
    }

    void askForUpdate() {
        confirm(g_tab<TAB_Update>(3)->s_Describe_cn,
                [this] {
                    if (platform == Platform::Android) g_openPage(g_versionData["url_program"].toText());
                    delayFunc([this] { askForUpdate(); });
                },
                {.quit = true});
    }

    void askForPackages() {
        if (agreed) return retry();
        const auto update = [this] {
            agreed = true;
            retry();
        };
        confirm(fillSlots(g_tab<TAB_Update>(1)->s_Describe_cn, {getFilleSize(double(downLoadFilesSize))}), update,
                {.quit = true, .close = "退出"});
    }

    // Installs a package that was downloaded before an interruption, if the server still lists it.
    void leftOver() {
        if (!tellsOfUpdates(g_versionData) || g_getdecode(PACKAGE_FILE).empty()) return enterGame();
        const std::string digest = md5Of(writablePath(PACKAGE_FILE));
        for (const Package& package : downFiles)
            if (isLater(versionIn(package.ion), g_getVersionId()) && package.md5 == digest)
                return install(package, versionIn(package.ion), [](bool) { enterGame(); });
        removeFile(PACKAGE_FILE);
        enterGame();
    }

    // --- the packages ------------------------------------------------------------------------------------------------
    // Starts the next package. Returns false if none updates the installed version.
    bool hotUpdate() {
        const std::string version = g_getVersionId();
        const auto next = std::find_if(downFiles.begin(), downFiles.end(),
                                       [&](const Package& package) { return package.ion_s == version; });
        if (next != downFiles.end()) downFile(*next);
        return next != downFiles.end();
    }

    void downFile(const Package& package) {
        if (std::find(alreadyFiles.begin(), alreadyFiles.end(), package.url) == alreadyFiles.end()) {
            alreadyFiles.push_back(package.url);
            tolFileSize += package.size;
        }
        curFileSize = package.size;
        setUpdatePercent(0);
        delayFunc([this, package] { checkAndUpdate(package); }, failures > 1 ? 3.2 : .8);
    }

    void checkAndUpdate(const Package& package) {
        if (!mayFollow(console_ip_address, package.url) || !mayFollow(console_ip_address, package.url_ion))
            return onError(REFUSED);
        request(package.url_ion, [this, package](const std::string& answer) {
            const std::string version = versionIn(answer);
            if (!version.empty() && !isLater(version, g_getVersionId())) return enterGame();
            if (version.empty() || !isExpected(version, package)) {
                if (!answer.empty())
                    report({"update: ", withoutSecrets(package.url_ion), " does not name the version ", package.ion});
                return onError(answer.empty() ? UNREACHED : REFUSED);
            }
            const auto fetched = [this, package, version] {
                install(package, version, [this](bool done) {
                    if (done)
                        onSuccess();
                    else
                        onError(REFUSED);
                });
            };
            if (md5Of(writablePath(PACKAGE_FILE)) == package.md5) {  // downloaded before an interruption
                setUpdatePercent(100);
                return fetched();
            }
            Http::Download download{package.url, PACKAGE_FILE, bound([this, fetched](bool whole) {
                                        if (whole)
                                            fetched();
                                        else
                                            onError(UNREACHED);
                                    }),
                                    bound([this](double percent) { setUpdatePercent(percent); })};
            if (package.size > 0) download.most = std::min(download.most, size_t(package.size));
            http->download(std::move(download));
        });
    }

    // Is this the version that the console has announced for the package? The package's host may answer with any web
    // page. If the console has announced nothing, the text must at least look like a version.
    static bool isExpected(const std::string& version, const Package& package) {
        const std::string announced = versionIn(package.ion);
        if (!announced.empty() && announced != "0") return version == announced;
        return version.find_first_of("0123456789") != version.npos;
    }

    void install(const Package& package, const std::string& version, std::function<void(bool done)> then) {
        installed = std::move(then);
        installing = std::async(std::launch::async, [=, this] {
            const std::string fault = installPackage(package.md5, version, stop);
            return fault.empty() ? "" : withoutSecrets(package.url) + ": " + fault;
        });
    }

    void onSuccess() {
        failures = 0;
        if (hotUpdate()) return;
        setUpdatePercent(100);
        enterGame();
    }

    static constexpr TextId UNREACHED = 34 /*更新失败，请检查网络和存…*/, REFUSED = 4907 /*更新包暂时无法安装，请检…*/;

    void onError(TextId why) {
        if (++failures < 3) return retry();
        failures = 0;
        confirm(g_getStrById(why), [this] { askAgain(); }, {.quit = true, .sure = "重试", .close = "退出"});
    }

    // Asks the console for the packages again: its answer may have been corrected meanwhile.
    void askAgain() {
        words.stopAll();
        words.setText(g_getStrById(33 /*正在检查更新……*/));
        g_offlineGetUpdateResHttpInfo(bound([this](bool) {
            notCheck = false;
            checkDownLoad();
        }));
    }

    void retry() {
        if (!hotUpdate()) enterGame();  // another client has brought the files up to date meanwhile
    }

    // --- what the player sees of it ----------------------------------------------------------------------------------
    void setUpdatePercent(double percent) {  // of the running package
        nodes["Image_1"].setVisible(true);
        const double done = double(tolFileSize - curFileSize) + double(curFileSize) * percent / 100;
        const double all = downLoadFilesSize > 0 ? done / double(downLoadFilesSize) * 100 : percent;
        bar.setPercent(all);
        nodes["Panel_effect"].setPosition(bar.size().width * float(all) / 100, bar.size().height / 2);
        nodes["Text_loading"].setText({int(all), "%"});
        if (curFileSize > 0)
            words.setText(fillSlots(g_tab<TAB_Update>(9)->s_Describe_cn,
                                    {getFilleSize(done), getFilleSize(double(downLoadFilesSize))}));
        words.stopAll();
        if (percent < 100) return;
        const std::string unpacking =
            fillSlots(g_tab<TAB_Update>(10)->s_Describe_cn, {alreadyFiles.size(), downFiles.size()});
        const auto wait = [this, unpacking, dots = 0]() mutable {
            words.setText({unpacking, std::string(size_t(1 + dots++ % 3), '.')});
        };
        words.after(0, wait);
        words.every(.2, wait);
    }

    static std::string getFilleSize(double bytes) {
        char text[40];
        const bool large = bytes >= 1 << 20;
        snprintf(text, sizeof text, "%.2f%s", bytes / (large ? 1 << 20 : 1 << 10), large ? "m" : "kb");
        return text;
    }
};
SCREEN(UIUpdate)
