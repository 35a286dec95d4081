namespace RuneClash.Lobby;

/// <summary>A Herald from the boxes. A touch lets him lead, the round button tells about him.</summary>
public sealed class SealedDeck_Hr_Slot : Component
{
    /// <summary>In the layout that all small cards use.</summary>
    public SceneObject? hrIcon;

    public UILabel? nameLabel;
    public SceneObject? selectedObj;

    private OutGameCardData? herald;
    private Action<OutGameCardData>? onBtnClick;

    public void SetData(OutGameCardData herald, bool isChosen, Action<OutGameCardData> onBtnClick)
    {
        (this.herald, this.onBtnClick) = (herald, onBtnClick);
        CardProperty? row = DB.Instance.FindCardProperty(herald.OriginCardId);
        CardPicture.Show(hrIcon!, row);
        nameLabel.Write(row?.GetCARD_NAME() ?? "");
        selectedObj.Show(isChosen);
    }

    [TrellisEventHandler]
    public void BtnClick() => onBtnClick?.Invoke(herald!);

    [TrellisEventHandler]
    public void SlotClick() => SceneLobby.ShowHRUpgradeInfoUI(herald!.OriginCardId, MainSystem.userData.GetSkinId(herald.OriginCardId), enumPrevUIType.sealeddeck, herald.Level);
}
