using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Base of the popups that show what the player has just got.</summary>
public abstract class PopupRewardBase : GUIWindowBase
{
    public UILabel? _titleLabel;
    public UILabel? _descLabel;
    public UILabel? _okBTNLabel;

    private bool hasTicket;

    /// <summary>
    /// Closes the popup. If the player got a ticket for a reward of his choice, he has to choose at once, and <c>_closeFunc</c> runs after
    /// that.
    /// </summary>
    public override bool onBack()
    {
        if (hasTicket && SceneLobby.CheckSelectTicket(_closeFunc))
            _closeFunc = null;
        return base.onBack();
    }

    protected void Set(CommonReward.PopupInfo info, List<Reward> rewards, Action? closeFunc)
    {
        _closeFunc = closeFunc;
        hasTicket = rewards.Exists(static reward => reward.type == REWARD_TYPE.SELECT_TICKET);
        _titleLabel.Say(string.IsNullOrEmpty(info.title) ? "TXT_GOT" : info.title);
        _descLabel.WriteOrHide(
            string.Join('\n', ((string[])[info.desc, info.note]).Where(static key => !string.IsNullOrEmpty(key)).Select(StringTable.Get))
        );
        _okBTNLabel.Say(string.IsNullOrEmpty(info.btnText) ? "BTN_OK" : info.btnText);
    }
}
