using System;
using System.Collections.Generic;

namespace K.Logic;

/// <summary>Where each team may drop its cards now.</summary>
public class SpawnArea
{
    /// <summary>A circle in which drops are opened or forbidden.</summary>
    public class SpawnAreaData
    {
        public Vector3 pos;
        public float radius;
        public int index;
        public float time;
        public int count;
    }

    protected GameMain gameMain_ = null!;

    public virtual void Release() => throw new NotImplementedException();

    public virtual void RefreshInitDragableMapOnGameEventByDynamicDragInfo(int refreshMask) => throw new NotImplementedException();

    public virtual bool RefreshInitDragableMapOnGameEventByDynamicDragInfo(int[][] initDragableMap, enumTeam team, int refreshMask) => throw new NotImplementedException();

    public virtual void RefreshArea(enumTeam team, ref int[][]? dragableMap, ref int[][]? basicDragableMap, int[][]? InitDragableMap, List<SpawnAreaData> dragableAreaList, List<SpawnAreaData> forbidAreaList) => throw new NotImplementedException();

    public void Initialize(GameMain gameMain) => gameMain_ = gameMain;

    public void Init() => throw new NotImplementedException();

    public void Reset() => throw new NotImplementedException();

    public SpawnAreaData CreateSpawnAreaData() => throw new NotImplementedException();

    public int GetSpawnAreaDataSequenceId() => throw new NotImplementedException();

    public void ResetSpawnAreaDataSequenceId() => throw new NotImplementedException();

    public void AddDragableArea(enumTeam team, SpawnAreaData data) => throw new NotImplementedException();

    public void AddForbidDragableArea(enumTeam team, SpawnAreaData data) => throw new NotImplementedException();

    public void RemoveDragableArea(enumTeam team, int index) => throw new NotImplementedException();

    public void RemoveForbidDragableArea(enumTeam team, int index) => throw new NotImplementedException();

    public List<SpawnAreaData> GetSummonRange(enumTeam team) => throw new NotImplementedException();

    public List<SpawnAreaData> GetForbidRange(enumTeam team) => throw new NotImplementedException();

    public bool CheckDuration_DragableArea(enumTeam team, float deltaTime) => throw new NotImplementedException();

    public bool CheckCountDragableArea(enumTeam team, Vector3 summonPos) => throw new NotImplementedException();

    public bool CheckRefreshArea(enumTeam team) => throw new NotImplementedException();

    public void RefreshArea(enumTeam team, bool force) => throw new NotImplementedException();

    public void RefreshAreaAll(bool force) => throw new NotImplementedException();

    public bool FigureOutCanDrop(GameUser owner, CardProperty cardProp, UnitProperty? unitProp, ref Vector3 dragPos) => throw new NotImplementedException();

    public bool CheckUseSpawnBasic(CardProperty cardProp, GameMain gameMain) => throw new NotImplementedException();

    public void OnUpdate(float deltaTime) => throw new NotImplementedException();
}
