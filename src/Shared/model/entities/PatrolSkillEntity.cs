namespace Common;

/// <summary>A skill that runs to and fro along a track.</summary>
public class PatrolSkillEntity : GameEntity
{
    public bool Paused;
    /// <summary>When the run began, in which direction, and where on the track, in its seconds.</summary>
    public long StartTime;
    public bool StartForward;
    public float StartTrackTime;
    public bool Rush;
    public int Hp;
    public bool Die;
    /// <summary>Travels only when it died.</summary>
    public long DieTime;

    public PatrolSkillInfo PatrolSkillInfo => (PatrolSkillInfo)Info;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Bool(ref Paused);
        w.Int64(ref StartTime);
        w.Bool(ref StartForward);
        w.Float(ref StartTrackTime);
        w.Bool(ref Rush);
        w.Int32(ref Hp);
        w.Bool(ref Die);
        if (Die) w.Int64(ref DieTime);
    }
}
