/*
 * Holds the rows for game tips, loading tips, local pushes and push texts, as plain data that
 * GetKey makes available by number.
 */
namespace K.Logic;

public class GameTipProperty : IProperty<int>
{
    public int ID;
    public int REQ_RANK_POINT_MIN;
    public int REQ_RANK_POINT_MAX;
    public int HR_ID;
    public string TIP_LINK = "";
    public string TIP_TEXT = "";

    public int GetKey() => ID;
}

public class LoadingTipProperty : IProperty<int>
{
    public int ID;
    public int ORDER;
    public int USER_TYPE;
    public int LOADING_TIP_ID;
    public int ROLLING_ABLE;

    /// <summary>
    /// Rows for the same user type share this key. ID and LOADING_TIP_ID play no part in it.
    /// </summary>
    public int GetKey() => USER_TYPE;
}

public class LocalPushProperty : IProperty<int>
{
    public int ID;
    public string PUSH_MSG_ID = "";
    public int USEABLE;
    public int NOTIFY_SCHEDULE;

    public int GetKey() => ID;
}

public class TPushProperty : IProperty<int>
{
    public int ID;
    public int PUSH_TYPE;
    public string PUSH_TEXT = "";

    public int GetKey() => ID;
}
