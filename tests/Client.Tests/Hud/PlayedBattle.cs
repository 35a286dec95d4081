using Gantry;
using K.Logic;
using RuneClash.App;
using RuneClash.Battle;
using RuneClash.Tests.Battle;
using Trellis;

namespace RuneClash.Tests.Hud;

/// <summary>
/// A battle of the player against the computer, in the game's own scene but without a window. Cards are dragged with the pointer.
/// </summary>
public abstract class PlayedBattle : BattleTest
{
    protected static GameMain Match => MainSystem.GameMain;

    protected static GameUser Player => Match.UserManager_.BottomUser!;

    protected static GameCardManager Hand => Scene.bottomCardMgr!;

    /// <summary>The player's living units, without his towers.</summary>
    protected static Unit[] Troops =>
        [
            .. Match.UnitManager_.UnitList.Where(unit =>
                unit.Team == Player.Team && unit is { IsDead: false } && unit.UnitProp.UNIT_TYPE != enumUnitType.TOWER
            ),
        ];

    /// <summary>Starts a battle and waits for its first frame.</summary>
    /// <param name="herald">Name of the player's Herald. null uses the one that belongs to the seed.</param>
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

    /// <summary>
    /// The cards in the hand that can be dragged, from the left. A card is locked while more than two points of mana are missing for it.
    /// </summary>
    protected static GameHandCard[] Cards =>
        [.. Hand.handGrid!.Obj.All<GameHandCard>().Where(card => card is { inGameCardData: not null, Obj.Active: true, CardLock: false })];

    /// <summary>Place of a point of the board on the screen, in pixels.</summary>
    protected static Vec2 OnField(float x, float z)
    {
        Vec3 seen = Scene.mainCamera!.ToScreen(new Vec3(x, GameConfig.Instance.GroundY, z));
        return new(seen.X, seen.Y);
    }

    /// <summary>Drags the card to this place and drops it.</summary>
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
