namespace Common;

/// <summary>How far a player came in the training game.</summary>
public enum GuideGameProgressType
{
    Start, Move, MoveEnd, TakeWeapon, TakeWeaponEnd, Attack, AttackEnd, FightJerk, FightJerkEnd, Throw, ThrowEnd,
    TakeWeapon2, TakeWeapon2End, Boom, BoomEnd, FightBoss, FightBossEnd, Complete,
}

/// <summary>What a player thinks of the game. He sends only his choice and the text.</summary>
public class DCFeedbackReq : RequestData
{
    public int PlayerId, Level, Option;
    public string Feedback;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
        w.Int32(ref Option);
        w.String(ref Feedback);
    }
}
