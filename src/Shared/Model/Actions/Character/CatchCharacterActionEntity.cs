namespace Common;

/// <summary>The action of a character that carries another one. CatchedActionCookie identifies the carried character's action.</summary>
public class CatchCharacterActionEntity() : TimedActionEntity(MyActionType.CatchCharacter)
{
    public int CatchedCharacterId, CatchedActionCookie, ShieldActionCookie = -1;
    public bool UpdateCatchState;

    public override LinkedAction? Held => new(CatchedCharacterId, MyActionType.Catched, CatchedActionCookie);

    /// <summary>
    /// If the carried character carries another one itself, restarts the time of that action too, and so on up the stack.
    /// </summary>
    public override void Begin(ActingEntity entity)
    {
        HashSet<int> visitedIds = [];
        CatchCharacterActionEntity? catchAction = this;
        while (catchAction is { UpdateCatchState: true })
        {
            if (!visitedIds.Add(catchAction.CatchedCharacterId)) return;
            var carried = entity.Game?.Find<ActingEntity>(catchAction.CatchedCharacterId);
            catchAction = carried?.ActionHandler?.Find<CatchCharacterActionEntity>();
            catchAction?.StartTime = StartTime;
        }
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CatchedCharacterId);
        w.Int32(ref CatchedActionCookie);
        w.Int32(ref ShieldActionCookie);
        w.Bool(ref UpdateCatchState);
    }
}
