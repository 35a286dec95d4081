using CardInfo = K.Utils.CardInfo;
using Math = System.Math;

namespace RuneClash.Lobby;

/// <summary>
/// A row with one value of a card, such as its hit points. If the card is compared with another level, the row also shows the difference.
/// The number can count up or down to a new value.
/// </summary>
public sealed class StatusSlot : Component
{
    /// <summary>If the values at two levels differ by less, they count as equal.</summary>
    private const float Least = 0.001f;

    public UISprite? icon;
    public UISprite? ground;
    public UILabel? nameLabel;
    public UILabel? valueLabel;

    /// <summary>Shown if the value differs at the level with which the card is compared.</summary>
    public SceneObject? baseUpIcon;

    /// <summary>Shown if a click on the row opens a panel with more values.</summary>
    public SceneObject? popupBtn;

    public SceneObject? specialBtn;

    private Action<SlotInfoProperty>? onSlotClick;

    private SlotInfoProperty? info;

    /// <summary>The value on the screen. During the animation it lies between <see cref="last"/> and <see cref="origin"/>.</summary>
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
    /// Whether the player's rank limits the card to a lower level. `nextLevel` is this lower level then, and only the value there is shown.
    /// </param>
    /// <param name="isProduced">Whether the number counts from the last value to the new one. Otherwise it changes at once.</param>
    /// <param name="onSlotClick">Opens the panel with more values.</param>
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
        // `GetValueStr` has the names `origin` for the value at the card's level, and `equip` for the value at the other level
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
