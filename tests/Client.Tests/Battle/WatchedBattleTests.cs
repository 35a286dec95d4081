using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.ContentTool.Arena;

namespace RuneClash.Tests.Battle;

public sealed class WatchedBattleTests : BattleTest
{
    /// <summary>Graphics, sounds and windows must not change the battle.</summary>
    [Fact]
    public void A_battle_on_the_screen_has_the_same_result_as_without_it()
    {
        string? line = null;
        Watch(5, speed: 20).Ended = said => line = said;
        StepUntil(() => line != null);

        (int blue, int red) = AiDuel.HeraldsOf(5);
        using HeadlessMatch unseen = Duel.Start(
            Contender.FromTraining(blue, enumDifficulty.NORMAL),
            Contender.FromTraining(red, enumDifficulty.NORMAL),
            5
        );
        unseen.Run();

        Assert.Equal(AiDuel.LineOf(unseen.Main), line);
        Assert.Empty(Complaints);
    }

    /// <summary>
    /// The result interrupts animations that still run ten seconds after the end of the battle. If it appears earlier, all of them have
    /// ended.
    /// </summary>
    [Fact]
    public void All_animations_end_before_the_result_when_the_time_was_up()
    {
        Watch(5, from: 216);
        StepUntil(static () => MainSystem.GameMain.IsGameOver);
        int over = Gantry.Clock.Frame;

        StepUntil(static () => MainSystem.GUIMgr.Obj.All<InGameEndUI_TowerDestory>().Any());

        Assert.InRange(Gantry.Clock.Frame - over, 0, 9 * 30);
    }

    /// <summary>The Wick Rats come after a countdown and fight at once, so they never play the action with which others arrive.</summary>
    [Fact]
    public void Units_that_fight_at_once_are_also_heard_when_they_arrive()
    {
        Watch(3);
        GameMain match = MainSystem.GameMain;
        match.UnitManager_.CreateUnitWithCardProperty(
            DB.Instance.FindCardProperty(2301)!,
            skinID: 0,
            emblemGroupID: 0,
            emblemGrade: 0,
            enumTeam.Red,
            match.UserManager_.GetUserWithTeam(enumTeam.Red)!.UserId,
            createPosX: 0,
            createPosZ: 0,
            growCost: 0,
            level: 1,
            unitSerialName: "",
            baseWayX: 0,
            baseWayZ: 0
        );
        Steps(9);
        Assert.False(AudioManager.CheckCanMultiOutput("summon_black_small", 0.1f));
    }

    /// <summary>
    /// The spectator sees the battle from the loser's side. A player there would be told that he has lost, and get advice.
    /// </summary>
    [Fact]
    public void A_spectator_is_told_who_has_won_and_gets_no_advice()
    {
        Watch(7, speed: 20);
        InGameEndUI_TowerDestory? end = null;
        StepUntil(() => (end = MainSystem.GUIMgr.Obj.All<InGameEndUI_TowerDestory>().FirstOrDefault()) != null);

        Assert.Equal(enumGameResult.RedWin, MainSystem.GameMain.Rule_.GameResult);
        Assert.Equal(
            StringTable.GetFormat("TXT_BATTLE_END_WINNER", MainSystem.GameMain.UserManager_.TopUser!.NickName),
            end!.wordLabel!.text
        );
        Assert.False(end.reasonRoot!.Active);
    }

    [Fact]
    public void A_spectator_who_comes_too_late_sees_when_the_battle_ended()
    {
        Watch(69, from: 100);

        Assert.True(MainSystem.GameMain.IsGameOver);
        long left = MainSystem.GameMain.Rule_.BasicTimeMs - MainSystem.GameMain.Simulator_.CurrentPlayTimeMs;
        Assert.Equal($"{left / 60_000:00}:{left / 1000 % 60:00}", Scene.inGameUI!.timeText!.text);
    }

    /// <summary>By this time the mana has doubled, towers were hit and cards were played. None of that may be announced again.</summary>
    [Fact]
    public void A_late_spectator_gets_no_messages_about_earlier_events()
    {
        Watch(7, from: 200);

        Assert.False(Scene.inGameUI!.inGameAlert!.Obj.Active);
        Assert.False(Scene.inGameUI.inGameWarnning!.targetObj[0]!.Active);
        Assert.False(SummonAlertManager.Instance!.summonAlertRight!.targetTransform!.Obj.OwnActive);
    }

    /// <summary>
    /// The ring must also be right if a Herald's skill is requested before he is ready, or if he is just arriving when the spectator comes.
    /// </summary>
    [Theory]
    [InlineData(5, 0, 14)]
    [InlineData(12, 26, 28)]
    public void There_is_one_ring_under_each_Herald(int seed, int from, int until)
    {
        Watch(seed, from: from);
        StepUntil(() => MainSystem.GameMain.Simulator_.CurrentPlayTimeMs > until * 1000);

        int heralds = MainSystem.GameMain.UnitManager_.UnitList.Count(static unit =>
            unit is { IsReady: true, IsDead: false, UnitProp.UNIT_TYPE: enumUnitType.HERALD }
        );
        Assert.NotEqual(0, heralds);
        Assert.Equal(
            heralds,
            Gantry.Engine.FindAll<FX>().Count(static fx => fx.Obj.Active && fx.Name.StartsWith("hr_", StringComparison.Ordinal))
        );
    }

    [Fact]
    public void Music_that_begins_late_is_that_of_the_last_minutes()
    {
        AudioManager.BgmVolume = 1;
        Watch(7, from: 200);
        StepUntil(static () => AudioManager.CanChangeBgmVolume);
        SoundClip last = AudioManager.BgmAudioSource.Clip!;
        Assert.EndsWith("_extra", last.Name);

        AudioManager.StopBGM(true);
        Scene.PlayBgAudio();
        Assert.Same(last, AudioManager.BgmAudioSource.Clip);
    }
}
