using Gantry;
using K.Template;
using RuneClash.App;
using RuneClash.Media;

namespace Orvick;

/// <summary>The game's side of the publisher's platform.</summary>
public partial class VelmoraSDK : SingletonHideInstance<VelmoraSDK>
{
    /// <summary>Asks whether to quit.</summary>
    public static void ShowExit() =>
        MainSystem.GUIMgr.ShowPopupOkCancel(StringTable.Get("QUIT_DESC"), Engine.Quit, null, StringTable.Get("QUIT_TITLE"), StringTable.Get("QUIT_BTN"));
}
