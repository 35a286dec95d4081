/*
 * Counts down the delay until the next card is ready, and then the time it takes to reach the
 * hand. SetCard starts the cycle in None, and OnUpdate moves it to Active when the delay is over.
 * There it stays until BeginDrawToHand names the place in the hand and starts the second
 * countdown, which OnUpdate ends with End_DrawNextToHand. NextCardData only carries values and
 * takes no part in the countdown.
 */
namespace K.Logic;

public sealed partial class GameCardDataManager
{
    /// <summary>The next card. After a delay it is drawn into a free place of the hand.</summary>
    public sealed class NextCardSlot
    {
        [SameEverywhere]
        public UnitCardData? cardData;

        [SameEverywhere]
        public float activeDelayTick;
        /// <summary>
        /// Keeps the full delay while activeDelayTick runs down.
        /// </summary>
        public float activeDelayTime;

        [SameEverywhere]
        public float drawToHandTime;
        public float startDrawToEachTime;
        public bool isStartDraw;

        [SameEverywhere]
        public int drawToHandIndex;

        [SameEverywhere]
        public State state;

        public enum State
        {
            None = 0,
            Active = 1,
            Begin_DrawNextToHand = 2,
            End_DrawNextToHand = 3,

            // The slot never has these two states. They occur only in NextCardData.
            SetNextCard = 4,
            DrawForceToHand = 5,
        }

        public State State_ => state;

        /// <summary>
        /// A null card is logged but still stored, and the delay starts all the same.
        /// </summary>
        public void SetCard(UnitCardData? card, float delayTime, bool isStartDraw)
        {
            if (card == null)
                LogicMain.DebugLog_.LogError("[E] NextCardSlot.SetCard : cardData is null");
            cardData = card;
            activeDelayTick = delayTime;
            activeDelayTime = delayTime;
            drawToHandTime = DB.Instance.ConfigData.CARD_DRAW_TIME;
            startDrawToEachTime = DB.Instance.ConfigData.CARD_INIT_EACH_DRAW;
            this.isStartDraw = isStartDraw;
            state = State.None;
        }

        public void BeginDrawToHand(int handIndex)
        {
            drawToHandIndex = handIndex;
            state = State.Begin_DrawNextToHand;
        }

        /// <summary>
        /// Changes the state at most once per call, and surplus time isn't carried into the next
        /// countdown. With a delay of 1 and steps of 0.75, the first call leaves 0.25, the second
        /// reaches -0.5 and gives Active.
        /// </summary>
        public State OnUpdate(float deltaTime)
        {
            switch (state)
            {
                case State.None:
                    activeDelayTick -= deltaTime;
                    if (activeDelayTick <= 0)
                        state = State.Active;
                    break;
                case State.Begin_DrawNextToHand:
                    if (isStartDraw)
                        startDrawToEachTime -= deltaTime;
                    else
                        drawToHandTime -= deltaTime;
                    float remainingTime = isStartDraw ? startDrawToEachTime : drawToHandTime;
                    if (remainingTime <= 0)
                        state = State.End_DrawNextToHand;
                    break;
            }
            return state;
        }
    }

    /// <summary>Tells the visible hand which card is the next one, or that a card is drawn.</summary>
    public sealed class NextCardData
    {
        public float drawToHandTime;
        public int index = -1;
        public UnitCardData? cardData;
        public NextCardSlot.State state;
        public bool isStartDraw;
    }
}
