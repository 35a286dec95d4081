using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Runs one match in frames of a fixed duration. <see cref="OnUpdate"/> runs as many frames as the play clock requires, at most nine.
/// Subclasses may do more in a frame, but must not change the battle.
/// </summary>
public class GameSimulator
{
    private const int MaxFramesPerUpdate = 9;

    public GameMain gameMain_ = null!;
    public bool updatePaused_ = true;

    [SameEverywhere]
    public int currentFrameCount_;
    public long currentTimeMs_;
    public GameFrameController frameController = new();
    public int high_low_frameRate = 3;
    public int sumSummonCount;
    public int sumEventFrame;
    public int beforeCurrentFrame = -1;

    public enum UpdateResult
    {
        Ok = 0,
        Skipped = 1,
        Busy = 2,
        Paused = 3,
        TimeLimit = 4,
    }

    /// <summary>
    /// True while <see cref="Play"/> runs the past frames of a battle that is already under way. The client leaves out most effects and
    /// sounds then.
    /// </summary>
    public bool DoingSkipAhead { get; set; }

    public int CurrentFrameCount => currentFrameCount_;
    public long CurrentPlayTimeMs => currentTimeMs_;
    public GameFrameController FrameController => frameController;
    public int SumSummonCount => sumSummonCount;
    public int SumEventFrame => sumEventFrame;
    public bool IsUpdatePaused => updatePaused_;

    public float GameSpeed
    {
        get => frameController.GameSpeed;
        set => frameController.GameSpeed = value;
    }

    public void Initialize(GameMain gameMain)
    {
        gameMain_ = gameMain;
        DoingSkipAhead = false;
        frameController.Initialize(gameMain);
    }

    public void Reset()
    {
        currentFrameCount_ = 0;
        currentTimeMs_ = 0;
        beforeCurrentFrame = -1;
        high_low_frameRate = (int)(GameConfig.Instance.FramePerSec_HighFrame / GameConfig.Instance.FramePerSec_LowFrame);
        updatePaused_ = true;
        frameController.Reset();
        sumSummonCount = 0;
        sumEventFrame = 0;
    }

    public void Release()
    {
        frameController.Clear();
        gameMain_ = null!;
    }

    public void SetUpdatePause(bool pause) => updatePaused_ = pause;

    public void BeginFrameSkip()
    {
        gameMain_.SetPauseUserAI(true);
        DoingSkipAhead = true;
    }

    public void EndFrameSkip()
    {
        gameMain_.SetPauseUserAI(false);
        DoingSkipAhead = false;
    }

    /// <summary>Changes the play time without running the frames in between.</summary>
    public void ChangeGameTime(int _playTimeMs)
    {
        int frame = GameFrameController.ConvertTimeMsToFrameCount(_playTimeMs);
        gameMain_.InputQueue_.OnClockChanged(frame - currentFrameCount_);
        currentTimeMs_ = _playTimeMs;
        currentFrameCount_ = frame;
        frameController.SetRealGamePlayTimeMs(_playTimeMs);
        frameController.SetBeforeFrameTimeToCurrentTime();
    }

    /// <summary>
    /// Starts the battle. If it is already under way, all frames up to <paramref name="_currentTimeMs"/> run at once, with
    /// <see cref="DoingSkipAhead"/> set. The AI players are paused for that and act again from <paramref name="_userai_activeTimeMs"/> on.
    /// </summary>
    public virtual void Play(int _currentTimeMs, int _userai_activeTimeMs)
    {
        frameController.Ready();
        updatePaused_ = false;
        GameSpeed = 1;
        GameConfig.Instance.LoadActors = false;
        gameMain_.Rule_.Reset();
        gameMain_.InputQueue_.OnStart();

        GameUserManager users = gameMain_.UserManager_;
        if (users?.BottomUser != null)
        {
            users.BottomUser.SetMaxHPUnit(gameMain_.UnitManager_.GetUserHPUnit(users.BottomUser.Team));
            users.TopUser?.SetMaxHPUnit(gameMain_.UnitManager_.GetUserHPUnit(users.TopUser.Team));
        }

        BeginFrameSkip();
        int time = 0;
        while (time < _currentTimeMs)
        {
            if (_userai_activeTimeMs < time)
                gameMain_.SetPauseUserAI(false);
            NextUpdate();
            time = GameFrameController.ConvertToTimeMs(currentFrameCount_);
            frameController.SetCurrentPlayingTime(time);
            if (gameMain_.Rule_.IsGameOver)
                break;
        }
        frameController.SetCurrentPlayingTime(time);
        EndFrameSkip();
        GameConfig.Instance.LoadActors = true;
    }

    /// <summary>Runs the frames that are due. Called once per rendered frame.</summary>
    public UpdateResult OnUpdate()
    {
        if (updatePaused_)
            return UpdateResult.Paused;
        frameController.UpdatePlayTime();
        if (gameMain_.IsMulti && frameController.IsRealTimeLimitedMaxPlayTime())
            return UpdateResult.TimeLimit;
        if (frameController.IsSkipFrame())
            return UpdateResult.Skipped;

        int frames = 0;
        while (currentFrameCount_ < frameController.CurPlayFrameCount && frames < MaxFramesPerUpdate)
        {
            NextUpdate();
            frames++;
        }
        return frames < 2 ? UpdateResult.Ok : UpdateResult.Busy;
    }

    /// <summary>Runs one frame.</summary>
    public void NextUpdate()
    {
        if (beforeCurrentFrame == currentFrameCount_)
            LogicMain.DebugLog_.ShowPopup(true, "[E] GameSimulator beforeCurrentFrame == CurrentFrameCount. {0}", [currentFrameCount_]);
        OnUpdateTcpNetwork();
        try
        {
            NextUpdate_HighFrame();
        }
        finally
        {
            // Count the frame also after an exception. A part of it is done and must not be repeated.
            beforeCurrentFrame = currentFrameCount_;
            UpdateFrameCount();
        }
    }

    public virtual void UpdateFrameCount()
    {
        currentFrameCount_++;
        currentTimeMs_ = GameFrameController.ConvertToTimeMs(currentFrameCount_);
    }

    public virtual void NextUpdate_HighFrame()
    {
        if (gameMain_.UnitManager_ == null || gameMain_.Rule_.IsGameOver)
            return;
        float deltaTime = GameConfig.Instance.DeltaTimePerOneFrame_HighFrame;
        gameMain_.OnUpdateUserAi(deltaTime);
        gameMain_.OnUpdateBTPreview(deltaTime);
        gameMain_.UserManager_.OnUpdate(deltaTime);
        gameMain_.OnUpdate_CardDataManager(deltaTime);
        gameMain_.UnitManager_.OnUpdate_HighFrame(deltaTime);
        gameMain_.ProjectileManager_.OnUpdate(deltaTime);
        gameMain_.NodeContainor_.OnUpdate();
        if (gameMain_.Rule_.OnUpdate(deltaTime))
            updatePaused_ = true;
        else
            OnUpdate_Inputs(deltaTime);
        gameMain_.UnitManager_.OnLateUpdate(deltaTime);
    }

    /// <summary>
    /// Called before each frame. The client handles the messages from its servers here, so that their commands can take effect in this
    /// frame.
    /// </summary>
    public virtual void OnUpdateTcpNetwork() { }

    public void OnUpdate_Inputs(float deltaTime)
    {
        GameInputQueue queue = gameMain_.InputQueue_;
        while (queue.PopWithFrameCount(currentFrameCount_) is { } command)
        {
            sumSummonCount++;
            sumEventFrame += command.eventFrame;
            if (Execute(command))
                gameMain_.BallanceStati_.OnUseCard(command);
        }

        while (queue.PopCardSelectWithFrameCount(currentFrameCount_) is { } command)
        {
            foreach (GameCardDataManager? cards in gameMain_.GetGameCardDataMgrs())
            {
                switch (command.Type_)
                {
                    case GamePacket.Type.CardPick:
                        cards?.CardPick(command);
                        break;
                    case GamePacket.Type.XManaCharge:
                        cards?.CardXManaCharge(command);
                        break;
                    case GamePacket.Type.CardDrag:
                        cards?.CardDrag(command);
                        break;
                }
            }
        }
    }

    private bool Execute(GamePacket command)
    {
        switch (command.Type_)
        {
            case GamePacket.Type.Summon:
            case GamePacket.Type.HrSummon:
            case GamePacket.Type.ExtraSummon:
                return IsNearField(command) && CardPlay.Run(gameMain_, command);
            case GamePacket.Type.HrSkill:
                GameUser? user = gameMain_.UserManager_.FindUser(command.userid);
                if (user == null || !IsNearField(command))
                    return false;
                // The Herald may have died, or the player may have spent the skill points, since the command was sent.
                bool canPay = user.HasSkillPointForUseHrSkill;
                if (canPay)
                    user.UseInstantHrSkill();
                user.SetHrSkillReserve(canPay && command.int1 == 1, command);
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// Rejects commands with a position far outside of the field: in x or z farther from the centre than the length of the field's longer
    /// side. The client never sends such a command, so it must be forged. The field is the same on all clients, so all of them reject the
    /// command.
    /// </summary>
    private bool IsNearField(GamePacket command)
    {
        NodeContainor nodes = gameMain_.NodeContainor_;
        if (nodes.mapNode == null)
            return true;
        float reach = System.Math.Max(nodes.width, nodes.depth) * nodes.nodeSize;
        return System.Math.Abs(command.float1) <= reach && System.Math.Abs(command.float2) <= reach;
    }
}
