using CardInfo = K.Utils.CardInfo;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>One figure of a card. When another level makes more of it, it says by how much, and counts up to it.</summary>
public sealed class StatusSlot : Component
{
    private const float Least = 0.001f;

    public UISprite? icon;
    public UISprite? ground;
    public UILabel? nameLabel;
    public UILabel? valueLabel;
    public SceneObject? baseUpIcon;

    /// <summary>Leads to more figures; marks a special one.</summary>
    public SceneObject? popupBtn;
    public SceneObject? specialBtn;

    private Action<SlotInfoProperty>? onSlotClick;

    private SlotInfoProperty? info;
    private float shown;
    private float origin;
    private float last;
    private float other;
    private float time;
    private bool isConfig;

    /// <param name="level">The card's own.</param>
    /// <param name="nextLevel">The one that it is compared with; the same for none.</param>
    /// <param name="isConfig">It counts only as the other level, by the player's rank.</param>
    /// <param name="isProduced">Counts from what stood here before.</param>
    /// <param name="onSlotClick">Shows the figures behind this one, where there are some.</param>
    public void SetData(
        SlotInfoProperty info,
        int level,
        int nextLevel,
        bool isConfig,
        bool isProduced,
        Action<SlotInfoProperty>? onSlotClick = null
    )
    {
        this.onSlotClick = onSlotClick;
        popupBtn.Show(
            onSlotClick != null && info.SLOT_TYPE is enumSlotInfoType.btn or enumSlotInfoType.btn_special or enumSlotInfoType.btn_popup
        );
        specialBtn.Show(info.SLOT_TYPE is enumSlotInfoType.btn_special or enumSlotInfoType.label_special);
        (last, origin, other) = (isProduced ? shown : 0, info.GetValueLevel(level - 1), info.GetValueLevel(nextLevel - 1));
        (this.info, this.isConfig) = (info, isConfig);
        time = isProduced ? 0 : OutGameConfigration.configData.STATUS_SLOT_PRODUCE_TIME;
        if (icon.IsAlive())
            icon.spriteName = info.ICON;
        nameLabel.Say(info.TITLE_STRING);
        bool isMore = !isConfig && Math.Abs(other - origin) > Least;
        baseUpIcon.Show(isMore);
        if (ground.IsAlive())
            ground.spriteName = isMore ? "row_own" : "row_paper";
        Write();
    }

    [TrellisEventHandler]
    public void OnSlotClick()
    {
        if (info != null)
            onSlotClick?.Invoke(info);
    }

    protected override void HookFrame()
    {
        if (info == null || time >= OutGameConfigration.configData.STATUS_SLOT_PRODUCE_TIME)
            return;
        time += Clock.UnscaledDelta;
        Write();
    }

    private void Write()
    {
        float share = Math.Clamp(time / OutGameConfigration.configData.STATUS_SLOT_PRODUCE_TIME, 0, 1);
        shown = float.Lerp(last, origin, share);
        valueLabel.Write(
            CardInfo.GetValueStr(
                info!.ROUND_DIGITS,
                last,
                origin,
                false,
                last,
                other,
                isConfig,
                true,
                true,
                share,
                info.IS_STRING,
                info.VALUE_STRING,
                out _,
                out _
            )
        );
    }
}
