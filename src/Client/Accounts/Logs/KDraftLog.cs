using System.Globalization;

namespace Orvick;

public partial class VelmoraSDK
{
    public partial class LogManager
    {
        /// <summary>Collects what the log tells about an arena draft.</summary>
        public sealed class KDraftLog
        {
            public const int Steps = 4;

            private readonly string[] cardLists = new string[Steps];

            public int enemyRankPoint { get; private set; }

            public int myElo { get; private set; }

            public int enemyElo { get; private set; }

            public string enemyUid { get; private set; } = "0";

            public string myHRList { get; private set; } = "";

            public int myChoiceHr { get; private set; }

            public int enemyChoiceHr { get; private set; }

            /// <summary>
            /// Each choice in a draft gives one card to each player. These are the cards that the player got through the opponent's
            /// choices, by step.
            /// </summary>
            public int[] EnemyChoiceCards { get; } = new int[Steps];

            /// <summary>
            /// Seconds that the choice of the Herald took. <see cref="cardChoiceTime"/> is the time for all cards together.
            /// </summary>
            public long hrChoiceTime { get; private set; }

            public long cardChoiceTime { get; private set; }

            public void SetEnemyRankPoint(int point) => enemyRankPoint = point;

            public void SetHrList(int[] ids) => myHRList = string.Join(',', ids);

            public void SetChoiceHr(int cardId) => myChoiceHr = cardId;

            public void SetEnemyChoiceHr(int cardId) => enemyChoiceHr = cardId;

            public void SetEnemyUid(long uid) => enemyUid = uid.ToString(CultureInfo.InvariantCulture);

            public void SetElo(int mine, int enemy) => (myElo, enemyElo) = (mine, enemy);

            /// <param name="step">1 to 4. Other values are ignored.</param>
            public void SetCardList(int step, params IEnumerable<(int Mine, int Enemy)> picks)
            {
                if (step is >= 1 and <= Steps)
                    cardLists[step - 1] = string.Join(
                        ',',
                        picks.Select(static pick => string.Create(CultureInfo.InvariantCulture, $"{pick.Mine}-{pick.Enemy}"))
                    );
            }

            /// <param name="index">The step, counted from 0.</param>
            public string GetCardList(int index) => cardLists.ElementAtOrDefault(index) is { Length: > 0 } list ? list : "0-0,0-0";

            public void SetEnemyChoiceCard(int step, int cardId)
            {
                if (step is >= 1 and <= Steps)
                    EnemyChoiceCards[step - 1] = cardId;
            }

            public void SetHrChoiceTime(long seconds) => hrChoiceTime = seconds;

            public void SetCardChoiceTime(long seconds) => cardChoiceTime = seconds;
        }
    }
}
