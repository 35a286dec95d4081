using System.Collections.Generic;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Packets that wait for their frame. The optional backup keeps packets even after they were taken out. It doesn't contain commands that came
/// after their frame, because the battle doesn't execute them.
/// </summary>
public sealed class GamePacketFrame<T>
    where T : IGamePacket
{
    public List<T> dataList = [];
    public List<T>? dataListBackup;

    public List<T> DataList => dataList;

    public void OnStart() { }

    public void SetEnableDataBackup(bool enable)
    {
        dataListBackup?.Clear();
        dataListBackup = enable ? [.. dataList] : null;
    }

    /// <summary>Takes out the first packet of exactly this frame.</summary>
    public T? PopEqual(int frame)
    {
        for (int i = 0; i < dataList.Count; i++)
        {
            if (dataList[i].eventFrame == frame)
                return TakeAt(i);
        }
        return null;
    }

    /// <summary>Takes out the first packet of this frame or an earlier one.</summary>
    public T? PopLess(int frame)
    {
        for (int i = 0; i < dataList.Count; i++)
        {
            if (dataList[i].eventFrame <= frame)
                return TakeAt(i);
        }
        return null;
    }

    public void Set(T[] packets)
    {
        Clear();
        foreach (T packet in packets)
            Add(packet);
    }

    public void Add(T packet, bool backup = true)
    {
        dataList.Add(packet);
        if (backup)
            dataListBackup?.Add(packet);
    }

    public void Clear()
    {
        dataList.Clear();
        dataListBackup?.Clear();
    }

    private T TakeAt(int index)
    {
        T packet = dataList[index];
        dataList.RemoveAt(index);
        return packet;
    }
}
