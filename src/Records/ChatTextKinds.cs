namespace RuneClash.Net;

public static partial class ChatMsgCommander
{
    /// <summary>Kinds of messages that clients send each other through the chat server.</summary>
    public enum Cmd
    {
        offline = 1,
        online = 2,
        playing_game = 3,
        team_notice = 150,
        team_chat = 151,

        /// <summary>The notice of the team has changed.</summary>
        team_Message_Change = 152,
        friendlyMatch_public = 200,
        friendlyMatch_private = 201,
        friendlyMatch_cancel = 202,
        friendlyMatch_Team = 210,
        friendlyMatch_TeamCancel = 211,
        cardExchange = 212,
        cardExchangeCancel = 213,
        replayShare = 214,

        /// <summary>The current name, rank and other data of a friend or a member of the team.</summary>
        friendUpdate = 215,
        observer = 216,

        /// <summary>Tells the team that a friendly match has ended.</summary>
        observerEnd = 217,
        banish = 300,
    }
}
