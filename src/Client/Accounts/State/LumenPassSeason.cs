using K.HTTP;

namespace RuneClash.Accounts;

// The season pass of this season, and that of the last one, whose rewards can still be taken.
public sealed partial class UserData
{
    public sealed class LumenPass
    {
        public LumenPassCurrentSeason current = new();
        public LumenPassPrevSeason prev = new();

        public LumenPassCurrentSeason GetCurrent() => current;

        public LumenPassPrevSeason GetPrev() => prev;
    }

    public abstract class LumenPassSeason
    {
        // values of `REWARD_TYPE` in the table of pass rewards
        private const int MainRows = 1;
        private const int BonusRows = 2;

        public int season_id;
        public int group_id;
        public long start_time;
        public long end_time;

        /// <summary>The pass was bought.</summary>
        public bool is_lumen;

        // points up to which the free rewards, those of the bought pass and the bonus rewards have been taken
        public int free_complete_point;
        public int lumen_complete_point;
        public int bonus_complete_point;

        public int upgrade_shop_id;
        public int point_shop_id;
        public int buy_point_limit;
        public long daily_point_update_time;
        public int daily_point;

        /// <summary>Points from battles of the day above the usual daily limit. An event can allow them.</summary>
        public int daily_point_event;

        public int bouns_match_reward;
        public int battle_point_bonus_rate;
        public int battle_daily_point_limit;

        public abstract int GetPoint();

        public bool IsOngoing() => start_time <= KServerTime.GetTime() && KServerTime.GetTime() < end_time;

        public int GetCompletePoint(LumenPassRewardEnum type) =>
            type switch
            {
                LumenPassRewardEnum.FREE => free_complete_point,
                LumenPassRewardEnum.LUMEN => lumen_complete_point,
                LumenPassRewardEnum.BONUS => bonus_complete_point,
                _ => 0,
            };

        public int GetFirstLumenRewardId(REWARD_TYPE type) =>
            Rows(MainRows).Find(row => row.LUMEN_REWARD_TYPE == type)?.LUMEN_REWARD_VALUE ?? 0;

        public int GetLastRewardWorth() => Rows(MainRows).LastOrDefault()?.REWARD_WORTH ?? 0;

        /// <summary>The player can take a reward.</summary>
        public bool IsAvailableRewardExist()
        {
            int point = GetPoint();
            return Rows(BonusRows).Exists(row => point >= row.POINT && IsBonusOpen(row))
                || Rows(MainRows).Exists(row => point >= row.POINT && (IsFreeOpen(row) || IsLumenOpen(row)));

            bool IsFreeOpen(PassRewardProperty row) => free_complete_point < row.POINT && row.IsFreeRewardExist();
            bool IsLumenOpen(PassRewardProperty row) => is_lumen && lumen_complete_point < row.POINT && row.IsLumenRewardExist();
            bool IsBonusOpen(PassRewardProperty row) => bonus_complete_point < row.POINT && row.IsBonusRewardExist();
        }

        /// <summary>Points from battles of the current day. Days are counted from the start of the season.</summary>
        /// <param name="isBattle">
        /// Whether this is for the result screen of a battle. If so, the limit for extra points is the one that the server sent with the
        /// result, otherwise that of the event that runs now.
        /// </param>
        public int GetDailyPoint(bool isBattle)
        {
            if (MainSystem.configByServer is not { } config)
                return 0;
            long day = config.pass_daily_interval;
            long end = day == 0 ? start_time : start_time + (((daily_point_update_time - start_time) / day) + 1) * day;
            return KServerTime.GetTime() < end
                ? Math.Min(daily_point, config.pass_get_daily_point_limit) + Math.Min(daily_point_event, ExtraLimit(isBattle))
                : 0;
        }

        public int GetDailyPointLimit(bool isBattle) =>
            MainSystem.configByServer is { } config ? config.pass_get_daily_point_limit + ExtraLimit(isBattle) : 0;

        private List<PassRewardProperty> Rows(int kind) => DB_OutGame.Instance.FindPassRewardDataList(group_id, kind);

        private int ExtraLimit(bool isBattle) =>
            isBattle ? battle_daily_point_limit : MainSystem.userData.FindEvent(EventEnum.SPARK_LIMIT_BONUS, false)?.event_value ?? 0;
    }

    public sealed class LumenPassCurrentSeason : LumenPassSeason
    {
        public override int GetPoint() => MainSystem.userData.GetItemCount(PassPointItemId, 0);
    }

    public sealed class LumenPassPrevSeason : LumenPassSeason
    {
        public int point;

        public override int GetPoint() => point;

        public void SetPoint(int point) => this.point = point;
    }
}
