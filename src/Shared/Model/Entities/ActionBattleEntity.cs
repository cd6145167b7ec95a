namespace Common;

/// <summary>An object that takes part in combat.</summary>
public class ActionBattleEntity : ActingEntity
{
    public int Hp;

    public ActionBattleInfo ActionBattleInfo => (ActionBattleInfo)Info;
    public override int Health { get => Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => ActionBattleInfo.PropDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Int32(ref Hp);
    }
}
