/*
 * Declares popups for accounts, settings, friends, decks, rewards and the tutorial as small
 * classes that differ in their layout path and a few settings. Each one hands its path to the
 * constructor of PopupShell or NoteShell, which stores it together with the custom depth, 0 if
 * none is given. A constructor body here runs after that, so what it sets replaces what the base
 * classes have set. The classes keep no state of their own, and whatever they don't override comes
 * from the base classes.
 */
namespace RuneClash.Ui;

// Account, name and settings. A view that goes its own way back says so in its onBack.

public sealed class GUIWindow_AccountConnectChannel : PopupShell
{
    /// <summary>
    /// Changes only m_OutsideClose. There is no onBack here, so the back key does what GUIWindow
    /// defines.
    /// </summary>
    public GUIWindow_AccountConnectChannel() : base("ui/popup/popup_AccountConnect") => m_OutsideClose = false;
}

public sealed class GUIWindow_SelectAccount : PopupShell
{
    public GUIWindow_SelectAccount() : base("ui/popup/popup_selectaccount") => m_OutsideClose = false;
}

public sealed class GUIWindow_PopupNickCreate : PopupShell
{
    public GUIWindow_PopupNickCreate() : base("ui/popup/PopupNickCreate") => m_OutsideClose = false;
}

public sealed class GUIWindow_PopupNickInput : PopupShell
{
    public GUIWindow_PopupNickInput() : base("ui/popup/popup_nickinput") => m_OutsideClose = false;
}

public sealed class GUIWindow_PopupSetting() : PopupShell("ui/popup/popup_option")
{
    /// <summary>
    /// The popup is closed first, then the false from CloseSilently tells the caller that the back
    /// key is handled.
    /// </summary>
    public override bool onBack() => CloseSilently();
}

// Friends, mail and replays.

public sealed class GUIWindow_FriendPopupMenu : PopupShell
{
    public GUIWindow_FriendPopupMenu() : base("ui/popup/PopupFriend_Menu") => m_IsUseBlur = false;

    public override bool onBack() => CloseSilently();
}

public sealed class GUIWindow_PopupMessage() : PopupShell("ui/popup/PopupMessage");

public sealed class GUIWindow_PopupMessagePackage() : PopupShell("ui/popup/PopupMessagePackage");

public sealed class GUIWindow_PopupReplaySearchOption() : PopupShell("ui/popup/popup_replay_search_option")
{
    public override bool onBack() => CloseSilently();
}

// Decks and training.

public sealed class GUIWindow_PopupDeckSelector() : PopupShell("ui/popup/PopupDeckSelector2")
{
    public override bool onBack() => CloseSilently();
}

public sealed class GUIWindow_PopupDeckSlotSuggest() : PopupShell("ui/popup/PopupDeckSlotSuggest")
{
    public override bool onBack() => CloseSilently();
}

public sealed class GUIWindow_PopupSimpleDeckSelect() : PopupShell("ui/popup/PopupSimpleDeckSelect");

public sealed class GUIWindow_PopupSelectTraning() : PopupShell("ui/popup/popup_Training");

// What the player gets.

public sealed class GUIWindow_PopupAttendance() : PopupShell("ui/popup/PopupAttendance28");

public sealed class GUIWindow_PopupAttendanceGrand() : PopupShell("ui/popup/PopupAttendanceGrand7");

/// <summary>Waits until the player has seen it: the back key does nothing.</summary>
public sealed class GUIWindow_PopupLastReward : PopupShell
{
    /// <summary>
    /// Topmost is 100000, so this popup is in front of normal windows and loading screens, but
    /// still behind GUIWindow_PopupQuit with its 200000.
    /// </summary>
    public GUIWindow_PopupLastReward() : base("ui/popup/popup_LastReward", Topmost) => m_IsUseBlur = false;

    /// <summary>
    /// Returns false without a call of CloseWindow: the key counts as handled, yet the popup stays
    /// open until something else closes it.
    /// </summary>
    public override bool onBack() => false;
}

public sealed class GUIWindow_PopupMastery() : PopupShell("ui/popup/PopupMastery");

public sealed class GUIWindow_PopupNewTitle() : PopupShell("ui/popup/PopupNewTitle");

public sealed class GUIWindow_PopupRankRewardInformation() : PopupShell("ui/popup/PopupRankRewardInformation");

public sealed class GUIWindow_PopupRewardList() : PopupShell("ui/popup/PopupRewardList")
{
    public override bool Stackable_ => true;
}

/// <summary>
/// The layout is in ui/RankPoint, not in ui/popup like the others here, so the path can't be
/// derived from the class name.
/// </summary>
public sealed class GUIWindow_PopupRewardList_Plus() : PopupShell("ui/RankPoint/PopupRewardList_Plus")
{
    public override bool Stackable_ => true;
}

public sealed class GUIWindow_PopupRewardOne() : PopupShell("ui/popup/PopupRewardOne")
{
    public override bool Stackable_ => true;
}

/// <summary>
/// The layout has another name than the class. A search for one of the names doesn't find the
/// other.
/// </summary>
public sealed class GUIWindow_PopupSelectRewardList() : PopupShell("ui/popup/PopupItemSelect");

public sealed class GUIWindow_PopupSelectRewardConfirm() : PopupShell("ui/popup/PopupItemEtc");

// Notes, films and the tutorial.

public sealed class GUIWindow_PopupRewardTooltip() : NoteShell("ui/popup/PopupRewardTooltip");

/// <summary>
/// As a NoteShell it has neither blur nor the automatic box collider, and its custom depth stays 0.
/// </summary>
public sealed class GUIWindow_PopupRewardTooltipTwice() : NoteShell("ui/popup/PopupRewardTooltipTwice");

public sealed class GUIWindow_PopupTooltip() : NoteShell("ui/popup/PopupTooltip");

public sealed class GUIWindow_PopupFullscreenVideo() : PopupShell("ui/popup/PopupFullscreenVideo");

public sealed class GUIWindow_PopupTutorialHRInfo() : PopupShell("ui/popup/PopupTutorialHRInfo");

public sealed class GUIWindow_PopupTutorialSkip() : PopupShell("ui/popup/PopupTutorialSkip", Topmost);
