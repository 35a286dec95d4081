namespace RuneClash.Lobby;

public sealed class GUIWindow_Cardinfo_Simple() : PopupShell("ui/popup/PopupCardInfo_Simple")
{
    /// <summary>The player can open another card on a page that covers this window.</summary>
    public override bool Stackable_ => true;
}

/// <summary>Shows a card that can't be upgraded here, for example in a replay, on a profile or among rewards.</summary>
public sealed class CardInfo_Simple : Cardinfo_Base
{
    /// <summary>Elsewhere it is a reward, or a card of another player.</summary>
    private bool IsOwnCard => prevUIType is enumPrevUIType.select or enumPrevUIType.deckedit_isdeck;

    public override void onVisible()
    {
        base.onVisible();
        if (IsOwnCard)
            UpdateOwnCard();
    }

    protected override void Refresh(bool isProduced)
    {
        base.Refresh(isProduced);
        if (IsOwnCard)
            ShowOwnCopies();
        else
            page.OrNone()?.HideCopies();
    }
}
