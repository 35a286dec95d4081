/*
 * Plays battles and checks when the balloon of an emoticon appears. Equip gives the player three
 * emoticons, and Say picks the first by tapping the button and then the slot. The balloons at the
 * left and right then tell whether the emoticon was accepted. Equip has to run before Say, as Say
 * taps a filled slot.
 */
using Gantry;
using K.HTTP;
using K.Logic;
using RuneClash.Accounts;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.Tutorial;
using Trellis;

namespace RuneClash.Tests.Hud;

public sealed class EmoticonTests : PlayedBattle
{
    private static GUIEmoticonQuickSlot Words => Scene.inGameUI!.Emoticon!;

    private static GUIEmoticonSlot OwnBalloon => Scene.inGameUI!.EmoticonIcons!.LeftSlot!;

    [Fact]
    public void Emoticons_are_shown_until_the_player_uses_too_many()
    {
        Start();
        Say();
        Assert.True(OwnBalloon.Obj.Active);
        StepUntil(static () => !OwnBalloon.Obj.Active);

        // These taps come a few frames apart, so they use up the limit together. The next Say
        // still opens and closes the list but shows no balloon, until CanUseEmoticon is true
        // again.
        for (int i = 0; i < DB.Instance.ConfigData.EMOTICON_USE_LIMIT; i++)
            Say();
        StepUntil(static () => !OwnBalloon.Obj.Active);
        Assert.False(Words.CanUseEmoticon());
        Say();
        Assert.False(OwnBalloon.Obj.Active);

        StepUntil(static () => Words.CanUseEmoticon());
        Say();
        Assert.True(OwnBalloon.Obj.Active);
    }

    [Fact]
    public void A_player_who_mutes_emoticons_can_not_use_them()
    {
        Start();
        UserData.Option_Emoticon_Mute = true;
        try
        {
            Say();
            Scene.inGameUI!.EmoticonIcons!.RecvMsg(false, 1);
            Steps(2);
            Assert.False(OwnBalloon.Obj.Active);
            Assert.False(Scene.inGameUI.EmoticonIcons.RightSlot!.Obj.Active);
        }
        finally
        {
            // The option is static and would stay switched on for later tests if an assertion
            // failed.
            UserData.Option_Emoticon_Mute = false;
        }
    }

    [Fact]
    public void A_player_sees_his_emoticon_at_his_own_side_in_trainings_too()
    {
        LobbyDemos.Lobby();
        StepUntil(static () => MainSystem.IsLobby && !MainSystem.SceneChanging);
        TrainingStage.Play(DB.Instance.CardTrainingTable.Values.First()[0], static () => { });
        StepUntil(MainSystem.GUIMgr.IsShow<GUIWindow_CardTrainingInfo>);
        MainSystem.GUIMgr.GetUI<GUIWindow_CardTrainingInfo>()!.GetUI<InGameCardTrainingInfo>()!.OnClickStart();
        Steps(30);
        Equip();
        Say();
        Assert.True(OwnBalloon.Obj.Active);
        Assert.False(Scene.inGameUI!.EmoticonIcons!.RightSlot!.Obj.Active);
    }

    private static void Start()
    {
        Begin(3);
        Equip();
    }

    private static void Equip()
    {
        // The list must be filled before Initialize, which builds the slots from it: three
        // emoticons make the first three of five slots active.
        MainSystem.userData.emoticons =
        [
            .. DB
                .Instance.emoticonTable.Values.Take(3)
                .Select(static row => new Emoticon
                {
                    emoticonId = row.ID,
                    index = row.SORT,
                    state = 2,
                }),
        ];
        Words.Initialize();
        Assert.Equal([true, true, true, false, false], Words.m_Slots.Select(static slot => slot!.Obj.OwnActive));
    }

    /// <summary>
    /// Also asserts that the list has closed again, so that the next call's tap on the button opens
    /// it.
    /// </summary>
    private static void Say()
    {
        Finger.Tap(Words.MainBtn!.Obj);
        Steps(3);
        Finger.Tap(Words.m_Slots[0]!.Obj);
        Steps(3);
        Assert.False(Words.Obj_EmoticonList!.Active);
    }
}
