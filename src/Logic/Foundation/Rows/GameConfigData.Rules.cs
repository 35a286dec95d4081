/*
 * Answers questions about the battle rules from the configuration values in the other fields of
 * this class. Most of the simple getters choose between a normal value and one for the LIFE mode.
 * The times for showing card selection and dragging get a lower limit, and the delay for
 * spectators is then derived from them. The number of hit-point segments is found by testing the
 * thresholds from HPGAUGE_10 downwards, so the first one reached decides. The conditions for
 * random animations are parsed from a text once and kept for later queries.
 */
using System;
using System.Collections.Generic;

namespace K.Logic;

public partial class GameConfigData
{
    /// <summary>
    /// Serves twice: as the least value of each lead time, and as the margin that the spectator
    /// delay needs on top of the longer lead time.
    /// </summary>
    private const int ShortestLeadMs = 100;

    /// <summary>
    /// null until the conditions are first needed or InitSeriesActionConditionConfig is called. An
    /// empty list means that the text was parsed and had no usable entry.
    /// </summary>
    private List<UseSeriesRandomActionUseCondition>? seriesRandomActionUseConditionList;

    public int GetBasicTime(enumGameMode mode) => mode == enumGameMode.LIFE ? LIFE_BASIC_TIME : BASIC_TIME;

    public int GetManaDoubleTime(enumGameMode mode) => mode == enumGameMode.LIFE ? LIFE_MANA_DOUBLE_TIME : MANA_DOUBLE_TIME;

    public int GetExtraTime(enumGameMode mode) => mode == enumGameMode.LIFE ? LIFE_EXTRA_TIME : EXTRA_TIME;

    /// <summary>
    /// The mode makes no difference here, nor in GetManaRegen and GetHpBarGlowPerent: LIFE shares
    /// these values with the other modes.
    /// </summary>
    public int GetInitMana(enumGameMode mode) => INIT_MANA;

    public int GetManaRegen(enumGameMode mode) => MANA_REGEN;

    public int GetManaRegenIncrement(enumGameMode mode) => mode == enumGameMode.LIFE ? LIFE_MANA_REGEN_INCREMENT : MANA_REGEN_INCREMENT;

    public int GetHpBarGlowPerent(enumGameMode mode) => HPBAR_GLOW_PERCENT;

    public int GetRoyaltyType(enumGameMode mode) => mode == enumGameMode.LIFE ? LIFE_ROYALTY_TEST : ROYALTY_TEST;

    /// <summary>
    /// LIFE is tested first, so extra time changes nothing in that mode. The time event is tested
    /// as a bit, so other events can be set together with ExtraTime. GetRoyaltyAdd follows the same
    /// order.
    /// </summary>
    public int GetRoyaltyInitial(enumGameMode mode, enumGameTimeEvent timeEvent) =>
        mode == enumGameMode.LIFE ? LIFE_ROYALTY_INITIAL
        : (timeEvent & enumGameTimeEvent.ExtraTime) != 0 ? ROYALTY_INITIAL_EXTRATIME
        : ROYALTY_INITIAL;

    public int GetRoyaltyAdd(enumGameMode mode, enumGameTimeEvent timeEvent) =>
        mode == enumGameMode.LIFE ? LIFE_ROYALTY_ADD
        : (timeEvent & enumGameTimeEvent.ExtraTime) != 0 ? ROYALTY_ADD_EXTRATIME
        : ROYALTY_ADD;

    public int GetObserveCardSelectMS() =>
        LeadTime(OBSERVE_CARD_SELECT_PACKET_TIME_MS, "[E] GameConfig.csv OBSERVE_CARD_SELECT_PACKET_TIME_MS({0}) is less 100");

    public int GetReplayCardSelectMS() =>
        LeadTime(REPLAY_CARD_SELECT_PACKET_TIME_MS, "[E] GameConfig.csv REPLAY_CARD_SELECT_PACKET_TIME_MS({0}) is less 100");

    public int GetObserveCardPathMS() => LeadTime(OBSERVE_CARD_PATH_TIMING, "[E] GameConfig.csv OBSERVE_CARD_PATH_TIMING({0}) is less 100");

    public int GetReplayCardPathMS() => LeadTime(REPLAY_CARD_PATH_TIMING, "[E] GameConfig.csv REPLAY_CARD_PATH_TIMING({0}) is less 100");

    public int GetCardSelectMS(bool isObserve) => isObserve ? GetObserveCardSelectMS() : GetReplayCardSelectMS();

    public int GetCardPathMS(bool isObserve) => isObserve ? GetObserveCardPathMS() : GetReplayCardPathMS();

    /// <summary>
    /// Milliseconds by which spectators see the battle later than the players. The delay leaves time to show them how a player selects and
    /// drags a card before it is played.
    /// </summary>
    public int GetObserveDelayMS()
    {
        int select = GetObserveCardSelectMS();
        int path = GetObserveCardPathMS();
        // The delay has to cover the longer of the two, plus the margin. With 300 for the
        // selection and 500 for the path, at least 600 is needed: a configured 700 is returned as
        // it is, while 550 is logged and replaced by 600.
        int longer = Utils.Math.Max(select, path);
        int least = longer + ShortestLeadMs;
        if (OBSERVE_DELAY_MILLISEC >= least)
            return OBSERVE_DELAY_MILLISEC;
        LogicMain.DebugLog_.LogErrorFormat(
            "[E] GameConfig.csv OBSERVE_DELAY_MILLISEC({0}) is less "
                + "((ObserveCardSelectMS({1})) or GetObserveCardPathMS({2}))... {3} + 100)",
            OBSERVE_DELAY_MILLISEC,
            select,
            path,
            longer
        );
        return least;
    }

    /// <summary>Number of segments of a hit-point bar.</summary>
    public int GetHpSplitCoverCount(int maxHP) =>
        maxHP >= HPGAUGE_10 ? 10
        : maxHP >= HPGAUGE_9 ? 9
        : maxHP >= HPGAUGE_8 ? 8
        : maxHP >= HPGAUGE_7 ? 7
        : maxHP >= HPGAUGE_6 ? 6
        : maxHP >= HPGAUGE_5 ? 5
        : maxHP >= HPGAUGE_4 ? 4
        : maxHP >= HPGAUGE_3 ? 3
        : maxHP >= HPGAUGE_2 ? 2
        : 1;

    /// <summary>Whether units of this type play random variants of this animation, if the signal file of the unit contains any.</summary>
    public bool IsSeriesAction(enumUnitType unitType, enumUnitAni aniType)
    {
        // Both the unit type and the animation have to match one entry. IsUseSeriesAction is the
        // wider question: whether the unit type has an entry for any animation.
        List<UseSeriesRandomActionUseCondition> conditions = SeriesConditions();
        for (int i = 0; i < conditions.Count; i++)
        {
            if (conditions[i].IsSatisfy(unitType, aniType))
                return true;
        }
        return false;
    }

    public bool IsUseSeriesAction(enumUnitType unitType)
    {
        List<UseSeriesRandomActionUseCondition> conditions = SeriesConditions();
        for (int i = 0; i < conditions.Count; i++)
        {
            if (conditions[i].unitType == unitType)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Call this again after USE_SERIES_ACTION_CONDITION changes, because the queries keep using
    /// the list that was parsed before.
    /// </summary>
    public void InitSeriesActionConditionConfig()
    {
        // Filled as a local list and stored only at the end, so a second call replaces the old
        // conditions instead of adding to them.
        List<UseSeriesRandomActionUseCondition> conditions = [];
        foreach (string part in USE_SERIES_ACTION_CONDITION.Split(';'))
        {
            string[] names = part.Split('_');
            // An entry is a unit type and an animation joined by one underscore, and entries are
            // separated by semicolons. Anything else is skipped without a log entry, including an
            // enum name that itself contains an underscore.
            if (names.Length != 2)
                continue;
            try
            {
                // The names have to match the enum members exactly, including upper and lower
                // case. Enum.Parse throws for an unknown name, and the catch below drops just that
                // entry, so the rest of the text is still read.
                conditions.Add(
                    new UseSeriesRandomActionUseCondition(Enum.Parse<enumUnitType>(names[0]), Enum.Parse<enumUnitAni>(names[1]))
                );
            }
            catch (Exception e) when (e is ArgumentException or OverflowException)
            {
                LogicMain.DebugLog_.LogErrorFormat(
                    "[GameConfigData.InitSeriesActionConditionConfig()] Enum.Parse() Exception: {0}",
                    e.Message
                );
            }
        }
        seriesRandomActionUseConditionList = conditions;
    }

    /// <summary>
    /// Raises values below 100 to 100, including zero and negative ones, and logs them: 40 gives
    /// 100, while 100 and 250 stay unchanged. The error format gets the configured value as its
    /// only argument.
    /// </summary>
    private static int LeadTime(int milliseconds, string errorFormat)
    {
        if (milliseconds >= ShortestLeadMs)
            return milliseconds;
        LogicMain.DebugLog_.LogErrorFormat(errorFormat, milliseconds);
        return ShortestLeadMs;
    }

    private List<UseSeriesRandomActionUseCondition> SeriesConditions()
    {
        // Parsing on demand lets the queries work without an earlier call to
        // InitSeriesActionConditionConfig, which always leaves a list behind, even an empty one.
        if (seriesRandomActionUseConditionList == null)
            InitSeriesActionConditionConfig();
        return seriesRandomActionUseConditionList!;
    }

    /// <summary>
    /// One allowed pair of unit type and animation. It can't change after it is created.
    /// </summary>
    public class UseSeriesRandomActionUseCondition
    {
        public readonly enumUnitType unitType;
        public readonly enumUnitAni aniType;

        public UseSeriesRandomActionUseCondition(enumUnitType unitType, enumUnitAni aniType)
        {
            this.unitType = unitType;
            this.aniType = aniType;
        }

        public bool IsSatisfy(enumUnitType unitType, enumUnitAni aniType) => this.unitType == unitType && this.aniType == aniType;
    }
}
