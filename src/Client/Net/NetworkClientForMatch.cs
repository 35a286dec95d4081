using System;
using K.Logic;
using K.NetworkPackets;

namespace RuneClash.Net;

/// <summary>The talk with the server that finds opponents. Until there is one, the computer is the opponent.</summary>
public class NetworkClientForMatch
{
    public bool IsConnected => false;

    public void ConnectGameStart(GAME_TYPE modeType, enumGameMode _gameRule, int deckNo, Action _ConnectGameStartAction)
    {
        Lobby?.OnSetBattleButton(modeType, true);
        Lobby?.SetProduceStart();
        AiBattle.Next();
    }

    public void Connect(Action _ConnectedAction) { }

    public void RequestDefault(GAME_TYPE gameType) { }

    public void DisconnectToMatchServer(bool ignoreMatchingUI)
    {
        if (!ignoreMatchingUI)
            Lobby?.AllUnsetMatchingUI();
    }

    private static MainUI? Lobby => MainSystem.GUIMgr.GetUI<GUIWindow_MainUI>() is { } window && window.IsVisible() ? window.GetWindowBase() : null;
}
