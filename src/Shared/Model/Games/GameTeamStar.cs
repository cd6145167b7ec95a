namespace Common;

/// <summary>A mode in which characters collect stars.</summary>
public class GameTeamStar : Game
{
    /// <summary>Passes the character's id.</summary>
    public event Action<int>? OnStarCompleteUpdate;

    public PlayerStarRecorder StarRecorder = new();
    /// <summary>
    /// Id of the character that carries the most stars of the faction that has enough to win; 0 while no faction has enough.
    /// </summary>
    public int CompleteCharacterId;

    public void UpdateStarComplete(int characterId)
    {
        (CompleteCharacterId, PhaseStartTime) = (characterId, TimeManager.Instance.GetTime());
        OnStarCompleteUpdate?.Invoke(characterId);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.RequiredRecord(ref StarRecorder);
        w.UInt16(ref CompleteCharacterId);
    }
}
