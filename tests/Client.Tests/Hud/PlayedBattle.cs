using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.Tests.Battle;
using Trellis;

namespace RuneClash.Tests.Hud;

/// <summary>The player's own battle against the machine, in the client's scene and without a window; cards are moved with a finger.</summary>
public abstract class PlayedBattle : BattleTest
{
    protected static GameMain Match => MainSystem.GameMain;

    protected static GameUser Player => Match.UserManager_.BottomUser!;

    protected static GameCardManager Hand => Scene.bottomCardMgr!;

    /// <summary>Units of the player's that stand on the field, but for his towers.</summary>
    protected static Unit[] Troops =>
        [
            .. Match.UnitManager_.UnitList.Where(unit =>
                unit.Team == Player.Team && unit is { IsDead: false } && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
            ),
        ];

    /// <summary>From the hub to the first frame of play.</summary>
    /// <param name="herald">The player's; none = the seed's.</param>
    protected static void Begin(int seed, float speed = 1, enumDifficulty difficulty = enumDifficulty.BEGINNER, string? herald = null)
    {
        MainSystem.Begin = () =>
        {
            AiBattle.Choose(difficulty, seed, speed);
            if (herald != null)
            {
                MainSystem.Load_LogicMain();
                AiBattle.ChooseHerald(herald);
            }
            AiBattle.Start();
        };
        MainSystem.LoadMain();
        StepUntil(static () => SceneGame.Instance is { IsPlayingGame: true });
    }

    /// <summary>The cards that lie in the hand and can be touched, from the left.</summary>
    protected static GameHandCard[] Cards =>
        [.. Hand.handGrid!.Obj.All<GameHandCard>().Where(card => card is { inGameCardData: not null, Obj.Active: true, CardLock: false })];

    /// <summary>Where a point of the field is seen, in pixels.</summary>
    protected static Vec2 OnField(float x, float z)
    {
        Vec3 seen = Scene.mainCamera!.ToScreen(new Vec3(x, GameConfig.Instance.GroundY, z));
        return new(seen.X, seen.Y);
    }

    /// <summary>Picks the card up, carries it there, and lets go.</summary>
    protected static void Drag(GameCard card, Vec2 to)
    {
        Carry(card, to);
        Feed.Release();
        Steps(1);
    }

    protected static void Carry(GameCard card, Vec2 to)
    {
        Finger.Press(card.Obj);
        Steps(1);
        Vec2 from = Finger.PlaceOf(card.Obj);
        for (int i = 1; i <= 5; i++)
        {
            Feed.Move(Vec2.Lerp(from, to, i / 5f));
            Steps(1);
        }
    }
}
