using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupNewTitle() : PopupShell("ui/popup/PopupNewTitle");

/// <summary>Shows a new title of the player.</summary>
public sealed class PopupNewTitle : HonourPopup
{
    public UILabel? titleLabel;

    /// <summary>The background of the title, and the pictures on it.</summary>
    public UISprite?[] titleSprite = [];

    /// <summary>The player icon that comes with the title.</summary>
    public UISprite? iconSprite;

    public void Refresh(TierTitleProperty tdata, NoticeBase? notice)
    {
        this.notice = notice;
        Pictures.ShowTitle(titleLabel, titleSprite, tdata);
        PlayerIconProperty? icon = DB_OutGame.Instance.FindPlayerIconProperty(tdata.REWARD_VALUE);
        Pictures.Show(iconSprite, icon?.ATLAS, icon?.IMAGE);
        PlayerIconUtil.SetSpriteColorByPreset(iconSprite, tdata.COLOR_PRESET);
        rootToggle.Show(true);
    }

    protected override Transform? PlaceIn(MainUI lobby) => lobby.PlaceOfTitle();

    protected override void OnLanded(MainUI lobby) => lobby.ShowPlayerIconEffect();
}
