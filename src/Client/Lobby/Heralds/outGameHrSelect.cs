/*
 * Fills the entries for Heralds and skins, and passes clicks on them to the HrEditorUI that filled
 * them. SetData reads the player's data and writes the whole look of an entry, so a change of
 * ownership or selection appears only after another call. OnClick changes no selection itself: it
 * hands the stored id to the editor, and does nothing without a living one.
 */
using K.HTTP;
using CardInfo = K.Utils.CardInfo;

namespace RuneClash.Lobby;

/// <summary>A Herald in the list of <see cref="HrEditorUI"/>.</summary>
public sealed class outGameHrSelect : cUIScrollListBase
{
    public UISprite? hrIcon;
    public UISprite? masteryIcon;
    public UISprite? colorIcon;
    public UISprite? ground;
    public UILabel? hrName;
    public UILabel? hrLevel;

    /// <summary>Marks the Herald who leads the deck.</summary>
    public SceneObject? deckRoot;

    /// <summary>Marks the selected Herald.</summary>
    public SceneObject? selectRoot;

    /// <summary>Marks a new Herald, and one with a new skin.</summary>
    public SceneObject? NewObj;

    /// <summary>Turns grey if the player doesn't own the Herald.</summary>
    public GrayButtonController? gray;

    private HrEditorUI? parentUI;

    public int Herald { get; private set; }

    public void SetData(HrEditorUI parentUI, OutGameCardData? data, bool isDeckSelected, bool isSelect, bool hasNewSkin)
    {
        this.parentUI = parentUI;
        Obj.SetActive(data != null);
        // An entry without data is only hidden. It returns before `Herald` is set, so the id of
        // the former data stays in it.
        if (data == null)
            return;
        Herald = data.OriginCardId;
        UserData player = MainSystem.userData;
        bool isEnable = data.state == CardDataState.Own;
        CardPortraitProperty? portrait = DB_OutGame.Instance.FindCardPortrait(Herald, player.GetSkinId(Herald));
        Pictures.Show(hrIcon, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        masteryIcon.Show(isEnable);
        Pictures.ShowMastery(masteryIcon, player.GetCard(Herald)?.masteryPoint ?? 0);
        Pictures.ShowColor(colorIcon, data.CardColor);
        hrName.Write(portrait == null ? "" : StringTable.Get(portrait.HR_NAME));
        hrLevel.Write(isEnable ? CardInfo.GetHrLevelText(player.GetHeraldLevel()) : StringTable.Get("HERALD_MISSING"));
        // The trigger is needed only if the grey state is wrong, which is when both flags are
        // equal: an owned Herald (true) that is still grey (true) gets SetTrigger(false, false).
        if (gray.IsAlive() && gray.m_IsGray == isEnable)
            gray.SetTrigger(!isEnable, false);
        if (ground.IsAlive())
            ground.spriteName = isEnable ? "row_paper" : "row_wood";
        hrName.InkFor(!isEnable);
        hrLevel.InkFor(!isEnable);
        deckRoot.Show(isDeckSelected);
        selectRoot.Show(isSelect);
        // A new skin marks even a Herald the player doesn't own, but being unseen counts for owned
        // ones only.
        NewObj.Show(hasNewSkin || (isEnable && !player.GetCacheOwnCardSeen(Herald)));
    }

    [TrellisEventHandler]
    public void OnClick() => parentUI.OrNone()?.OnSelectHr(Herald);
}

/// <summary>A skin of a Herald.</summary>
public sealed class outGameHrSkinSlot : Component
{
    public UISprite? hrIcon;
    public SceneObject? notOwnObj;
    public SceneObject? NewObj;
    public SceneObject? selectObj;

    private HrEditorUI? parentUI;
    private int skinId;

    public void SetData(HrEditorUI parentUI, int herald, int skinId, bool isSelect)
    {
        (this.parentUI, this.skinId) = (parentUI, skinId);
        UserData player = MainSystem.userData;
        Skin? own = player.GetSkin(skinId);
        Pictures.ShowHerald(hrIcon, herald, skinId);
        // A skin without a record counts as not owned, like one in another state, so this mark and
        // `NewObj` exclude each other.
        notOwnObj.Show(own is not { state: (int)CardDataState.Own });
        NewObj.Show(own is { state: (int)CardDataState.Own } && !player.GetCacheHeraldSkinSeen(skinId));
        selectObj.Show(isSelect);
    }

    [TrellisEventHandler]
    public void OnClick() => parentUI.OrNone()?.OnSelectSkin(skinId);
}
