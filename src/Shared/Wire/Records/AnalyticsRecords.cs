namespace Common;

/// <summary>Progress of a player in the tutorial.</summary>
public enum GuideGameProgressType
{
    Start, Move, MoveEnd, TakeWeapon, TakeWeaponEnd, Attack, AttackEnd, FightJerk, FightJerkEnd, Throw, ThrowEnd,
    TakeWeapon2, TakeWeapon2End, Boom, BoomEnd, FightBoss, FightBossEnd, Complete,
}

/// <summary>Feedback about the game. The client only sets Feedback and Option, which has one bit for each ticked reason.</summary>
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
