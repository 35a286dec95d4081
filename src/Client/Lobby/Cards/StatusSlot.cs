using CardInfo = K.Utils.CardInfo;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>
/// One value of a card. Before an upgrade, the slot also shows how much the next level changes it. A change of the value can be animated.
/// </summary>
public sealed class StatusSlot : Component
{
    /// <summary>Smaller differences are not marked.</summary>
    private const float Least = 0.001f;

    public UISprite? icon;
    public UISprite? ground;
    public UILabel? nameLabel;
    public UILabel? valueLabel;
    public SceneObject? baseUpIcon;

    /// <summary>Shows that a click opens further values.</summary>
    public SceneObject? popupBtn;

    public SceneObject? specialBtn;

    private Action<SlotInfoProperty>? onSlotClick;

    private SlotInfoProperty? info;

    /// <summary>The value that the animation has reached.</summary>
    private float shown;

    /// <summary>The value at the level of the card.</summary>
    private float origin;

    /// <summary>The value at which the animation begins.</summary>
    private float last;

    /// <summary>The value at the level with which the card is compared.</summary>
    private float other;

    /// <summary>Seconds since the animation began.</summary>
    private float time;
    private bool isConfig;

    /// <param name="level">The level of the card.</param>
    /// <param name="nextLevel">The level with which the card is compared. Equal to `level` if nothing is compared.</param>
    /// <param name="isConfig">
    /// True if the player's rank limits the card to a lower level, which is `nextLevel`. Then only the value at that level is shown.
    /// </param>
    /// <param name="isProduced">True changes the shown value gradually to the new one.</param>
    /// <param name="onSlotClick">Opens the further values that belong to this one.</param>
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
        last = isProduced ? shown : 0;
        origin = info.GetValueLevel(level - 1);
        other = info.GetValueLevel(nextLevel - 1);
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
        // in the names of these parameters, `equip` means the value at the other level
        valueLabel.Write(
            CardInfo.GetValueStr(
                info!.ROUND_DIGITS,
                lastOrigin: last,
                origin: origin,
                originConfig: false,
                lastEquip: last,
                equip: other,
                equipConfig: isConfig,
                isMainProduced: true,
                isSubProduced: true,
                ratio: share,
                info.IS_STRING,
                info.VALUE_STRING,
                out _,
                out _
            )
        );
    }
}
