using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Hands over what the player has just got.</summary>
public abstract class PopupRewardBase : GUIWindowBase
{
    public UILabel? _titleLabel;
    public UILabel? _descLabel;
    public UILabel? _okBTNLabel;

    private bool hasTicket;

    /// <summary>A ticket is used at once, and whoever waits for this window waits for that too.</summary>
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
