/*
 * Fills the announcement of a higher mastery grade and tells HonourPopup where its effect lands.
 * Refresh sets the pictures and texts and makes the popup visible; closing it starts the flight in
 * the base class, which calls OnLanded before the window closes.
 */
namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMasteryGetTitle() : PopupShell("ui/popup/PopupMasteryGetTitle");

/// <summary>Tells that the player has reached a new grade of mastery with a Herald.</summary>
public sealed class PopupMasteryGetTitle : HonourPopup
{
    /// <summary>Pictures of the Herald.</summary>
    public UISprite?[] iconSprite = [];

    public UISprite? prevSprite;
    public UISprite? nextSprite;
    public UILabel? titleLabel;
    public UILabel? descLabel;

    public void Refresh(NoticeBase? notice, int cardId, int skinId, HRMasteryProperty mdata1, HRMasteryProperty mdata2)
    {
        // Kept for OnLanded, and for the base class, which completes the notice in onClose.
        this.notice = notice;
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(cardId, skinId);
        foreach (UISprite? sprite in iconSprite)
            Pictures.Show(sprite, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        titleLabel.Say("TXT_HR_MASTERY_UPGRADE", StringTable.Get(portrait?.HR_NAME ?? ""));
        descLabel.Say("TXT_HR_MASTERY_DESC", StringTable.Get(mdata2.NAME));
        Pictures.Show(prevSprite, mdata1.ATLAS, mdata1.FRAME);
        Pictures.Show(nextSprite, mdata2.ATLAS, mdata2.FRAME);
        // HookCreated hid the root, and onBack starts closing only while it is active.
        rootToggle.Show(true);
    }

    protected override Transform? PlaceIn(MainUI lobby) => lobby.PlaceOfMastery();

    /// <summary>
    /// Skipped when the base class finds no lobby, effect or landing place.
    /// </summary>
    protected override void OnLanded(MainUI lobby)
    {
        (notice as Notice_HrMasteryGetTitle)?.SetPrev(null);
        lobby.ShowHrMasteryEffect();
        lobby.RefreshHRMastery();
    }
}
