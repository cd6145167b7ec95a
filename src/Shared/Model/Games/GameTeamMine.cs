namespace Common;

/// <summary>A mode in which characters collect cookies that drift down a river. The code calls the cookies mines.</summary>
public class GameTeamMine : Game
{
    /// <summary>Passes the faction.</summary>
    public event Action<int>? OnMineCompleteUpdate;

    /// <summary>The faction that has enough cookies to win; -1 for none.</summary>
    public int CompleteFactionId = -1;
    public PlayerMineRecorder MineRecorder = new();

    public void UpdateMineComplete(int faction)
    {
        (CompleteFactionId, PhaseStartTime) = (faction, TimeManager.Instance.GetTime());
        OnMineCompleteUpdate?.Invoke(faction);
    }

    public override void ClearListener()
    {
        base.ClearListener();
        OnMineCompleteUpdate = null;
        MineRecorder.ClearListener();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CompleteFactionId);
        w.RequiredRecord(ref MineRecorder);
    }
}
