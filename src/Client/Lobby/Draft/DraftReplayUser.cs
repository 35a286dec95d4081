using K.NetworkPackets;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Shows the owner of a deck in the replay of a draft: his rank, picture, name and team.</summary>
public sealed class DraftReplayUser : Component
{
    public UISprite? Spr_Rank;
    public UISprite? Spr_Icon;
    public UILabel? Label_Name;
    public UILabel? Label_Team;

    /// <param name="player">null hides the widget.</param>
    public void SetReplayUserIcon(PlayerList.Player? player)
    {
        Obj.SetActive(player != null);
        if (player == null)
            return;
        Pictures.ShowRank(Spr_Rank, player.rank);
        PlayerIconUtil.SetSpriteColor(Spr_Rank, player.rank);
        Pictures.ShowFace(Spr_Icon, player.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_Icon, player.rank);
        Label_Name.Write(player.nick);
        Label_Team.Write(player.teamName);
    }
}
