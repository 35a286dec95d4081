/*
 * Each demo passes Show a callback that puts the tip into one state by calling its methods
 * directly, with made-up progress. Show stores the start-up steps in MainSystem.Begin and only
 * then loads the main scene.
 */
using RuneClash.Accounts;
using RuneClash.App;

namespace LoadingTip;

/// <summary>Shows the screens of a long download, without downloading anything.</summary>
internal static class LoadingTipDemos
{
    [Demo]
    public static void DownloadBar() =>
        Show(static tip =>
        {
            tip.ShowSimple();
            tip.OnPatchProgressUpdate(30, 100, 0.3f);
        });

    [Demo]
    public static void DownloadTips() =>
        Show(static tip =>
        {
            tip.ShowTip();
            tip.OnPatchProgressUpdate(50, 100, 0.5f);
        });

    /// <summary>The download is complete while the player still reads.</summary>
    [Demo]
    public static void DownloadDone() =>
        Show(static tip =>
        {
            tip.ShowTip();
            // Index 2 is the third Herald menu, so the list needs at least three.
            tip.OnCharClick(tip.Obj.All<HrListMenu>()[2]);
            // The Herald page stays open, because ShowContinue doesn't touch it.
            tip.ShowContinue();
        });

    private static void Show(System.Action<LoadingTip> state)
    {
        MainSystem.Begin = () =>
        {
            DB_OutGame.Instance.LoadTipsAhead();
            MainSystem.userData.loginType = enumLoginType.New;
            state(MainSystem.CreateLoadingTip()!);
        };
        MainSystem.LoadMain();
    }
}
