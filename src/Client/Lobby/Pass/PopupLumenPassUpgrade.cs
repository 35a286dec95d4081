/*
 * Sells the pass in a window with a costume preview. Open leads to Refresh, which fills the
 * labels, restarts the countdown, builds one button per costume of the season's select ticket, and
 * hands the callback to Offer. A click on such a button goes back to the window through Choose,
 * which stores the costume, redraws name, colour and figure, and tells the buttons which costume
 * is chosen. The preview uses that stored costume, so it does nothing until one has been chosen.
 */
using System.Collections;
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupLumenPassUpgrade : GUIWindow
{
    public GUIWindow_PopupLumenPassUpgrade() => m_PrefabPath = "ui/LumenPass/PopupLumenPassUpgrade";

    public override void SetOutGameBackGround() => OutGameBg.Instance?.ShowBackgroundImage(OutGameBg.BGType.TierBG);
}

/// <summary>Sells the season's pass. Shows the figures of the costumes from which a buyer can choose one.</summary>
public sealed class PopupLumenPassUpgrade : PassPurchase
{
    public UILabel? seasonLabel;
    public UILabel? timeLabel;
    public UILabel? hrNameLabel;
    public UILabel? skinLabel;
    public UILabel? descLabel;
    public UISprite? hrColorSprite;
    public HRObjectModel? hrModel;
    public PopupLumenPassUpgradeSkin? skinPrefab;
    public Grid? skinTable;

    private Rows<PopupLumenPassUpgradeSkin>? looks;
    private HRSkinProperty? chosen;
    private Routine? countDown;

    /// <param name="bought">Runs when the player has bought the pass.</param>
    public static void Open(Action? bought) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_PopupLumenPassUpgrade>(window => window.GetUI<PopupLumenPassUpgrade>()?.Refresh(bought));

    public override void onClose()
    {
        MainSystem.SetShowTopbar(false);
        base.onClose();
    }

    /// <summary>Shows the figure in a fight.</summary>
    [TrellisEventHandler]
    public void OnPreviewClick()
    {
        if (chosen is { } skin)
            MainSystem.GUIMgr.ShowUI<GUIWindow_CharPreviewSimulatorPopup>(window =>
                window.GetUI<CharPreviewSimulatorPopup>()?.Init(skin.REPLACE_CARD_ID)
            );
    }

    /// <summary>
    /// Passes End as the callback, so that it runs once the pass has been bought in the promotion
    /// popup.
    /// </summary>
    [TrellisEventHandler]
    public void OnInfoClick() => PopupLumenPassPromotion.Open(End);

    internal void Choose(HRSkinProperty skin)
    {
        chosen = skin;
        // A costume whose card has no row gets an empty name and the colour COLORLESS.
        CardProperty? herald = DB.Instance.FindCardProperty(skin.CARD_BASE_ID);
        hrNameLabel.Write(herald?.GetCARD_NAME() ?? "");
        skinLabel.Say(skin.SKIN_PREFIX);
        Pictures.ShowColor(hrColorSprite, herald?.CARD_COLOR ?? enumCardColor.COLORLESS);
        hrModel.OrNone()?.SetData(skin.CARD_BASE_ID, skin.SKIN_ID);
        // The whole list is told, so that the mark leaves the old button when the new one gets it.
        for (int i = 0; i < looks!.Count; i++)
            looks[i].ShowChosen(skin);
    }

    private void Refresh(Action? bought)
    {
        seasonLabel.Say(LumenPassWindow.NameOf(Season));
        // Refresh can run again while an earlier countdown is active. Ending that one first keeps
        // two loops from writing to timeLabel.
        EndRoutine(countDown);
        countDown = RunPatiently(CountDown(Season.end_time));
        descLabel.Say("TXT_LUMENPASS_UPGRADE_BENEFIT1_2");
        // The costumes are the contents of a select ticket among the season's LUMEN rewards. Rows
        // of other types are dropped, and OfType skips costumes that the table does not know.
        int ticket = Season.GetFirstLumenRewardId(REWARD_TYPE.SELECT_TICKET);
        HRSkinProperty[] skins =
        [
            .. (DB_OutGame.Instance.FindSelectTicketRewardGroupPropertyList(ticket) ?? [])
                .Where(static row => row.REWARD_TYPE == REWARD_TYPE.SKIN)
                .Select(static row => DB.Instance.GetHRSkinProperty(row.REWARD_VALUE))
                .OfType<HRSkinProperty>(),
        ];
        looks ??= new(skinPrefab, skinTable);
        looks.Show(skins, (slot, skin, _) => slot.SetData(this, skin));
        // Choose marks the buttons in looks, so they have to be built before this call.
        if (skins.Length > 0)
            Choose(skins[0]);
        Offer(bought);
    }

    /// <summary>Shows the time until the season ends, because the pass is for this season only.</summary>
    private IEnumerator CountDown(long end)
    {
        // The rest is computed from the server time on each pass, so late ticks do not add up.
        // With 2 left the timer is shown; at 0 or below the loop ends and the final text stays.
        for (long left; (left = end - KServerTime.GetTime()) > 0; )
        {
            timeLabel.Say("TXT_SHOP_PACKAGE_TIMER", TimeUtil.GetOneTimeString(left));
            yield return Wait.Seconds(1);
        }
        timeLabel.Say("TXT_LUMENPASS_SEASON_END");
    }
}

/// <summary>Button that shows one of the costumes.</summary>
public sealed class PopupLumenPassUpgradeSkin : Component
{
    public UISprite? iconSprite;
    public SceneObject? ownToggle;
    public SceneObject? selectToggle;

    private PopupLumenPassUpgrade? parent;
    private HRSkinProperty? skin;

    internal void SetData(PopupLumenPassUpgrade window, HRSkinProperty data)
    {
        (parent, skin) = (window, data);
        Pictures.ShowHerald(iconSprite, data.CARD_BASE_ID, data.SKIN_ID);
        ownToggle.Show(MainSystem.userData.IsHaveSkin(data.SKIN_ID));
    }

    internal void ShowChosen(HRSkinProperty chosen) => selectToggle.Show(chosen == skin);

    [TrellisEventHandler]
    public void OnClick()
    {
        if (skin != null)
            parent?.Choose(skin);
    }
}
