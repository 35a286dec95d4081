namespace RuneClash.Lobby;

/// <summary>
/// A Herald whom a sealed arena or a draft offers to the player. A click selects him (`BtnClick`), and the round button shows his details
/// (`SlotClick`).
/// </summary>
public sealed class SealedDeck_Hr_Slot : Component
{
    /// <summary>The Herald's card, made from the layout `ui/common/card`.</summary>
    public SceneObject? hrIcon;

    public UILabel? nameLabel;
    public SceneObject? selectedObj;

    private OutGameCardData? herald;
    private Action<OutGameCardData>? onBtnClick;
    private enumPrevUIType view;

    public void SetData(
        OutGameCardData herald,
        bool isChosen,
        Action<OutGameCardData> onBtnClick,
        enumPrevUIType view = enumPrevUIType.sealeddeck
    )
    {
        this.herald = herald;
        this.onBtnClick = onBtnClick;
        this.view = view;
        CardPicture.Show(hrIcon!, herald.CardProp);
        nameLabel.Write(DB.Instance.FindCardProperty(herald.OriginCardId)?.GetCARD_NAME() ?? "");
        selectedObj.Show(isChosen);
    }

    [TrellisEventHandler]
    public void BtnClick() => onBtnClick?.Invoke(herald!);

    [TrellisEventHandler]
    public void SlotClick() => SceneLobby.ShowHRUpgradeInfoUI(herald!.OriginCardId, herald.SkinID, view, herald.Level);
}
