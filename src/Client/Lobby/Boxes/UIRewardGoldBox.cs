/*
 * Chooses a picture and a plain amount text for gold, and leaves the turning animation and end
 * callback to the base class.
 */
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A gold reward. The picture depends on the amount.</summary>
public sealed class UIRewardGoldBox : UIRewardBoxBase
{
    public override void SetLabel(string name, int count, Action? end)
    {
        OutGameConfig config = OutGameConfigration.configData;
        if (icon.IsAlive())
        {
            // Limits are exclusive and tested from the highest down, so they must ascend: an
            // amount equal to VALUE_3 still gets ICON_2.
            icon.spriteName =
                count > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_3 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_3
                : count > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_2 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_2
                : count > config.REWARD_GOLD_IMAGE_COMPARISON_VALUE_1 ? config.REWARD_GOLD_IMAGE_COMPARISON_ICON_1
                : config.REWARD_GOLD_IMAGE_COMPARISON_ICON;
        }
        base.SetLabel(name, count, end);
        // Must follow the base call, which fills the same label through the COMMON_DATATYPE3 text;
        // this overwrites it with the number alone.
        quantity.Write(count.ToCommaString());
    }

    protected override string Sound => "sound/UI/gold";
}
