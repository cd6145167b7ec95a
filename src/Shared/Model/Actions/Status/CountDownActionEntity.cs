/*
 * Carries the settings of a countdown status and the skills tied to it.
 */
namespace Common;

/// <summary>A countdown that casts a skill when it ends.</summary>
public class CountDownActionEntity() : StatusActionEntity(MyActionType.Status)
{
    public int SkillId, BreakSkillID;
    public bool BreakTimeOffset;
    public int CountDown;
    public float CrazyCountRate = 0.3f;
    public List<int> CountDownList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Int32(ref BreakSkillID);
        w.Bool(ref BreakTimeOffset);
        // CountDown is serialised as a byte, so it must fit in 0 to 255.
        w.Byte(ref CountDown);
        w.Float(ref CrazyCountRate);
        // Both the entries and their count are limited to a byte.
        w.List(ref CountDownList, Codecs.Byte, CollectionOptions.CountAsByte);
    }
}
