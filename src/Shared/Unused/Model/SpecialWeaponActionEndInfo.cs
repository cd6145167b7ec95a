/*
 * Adds ids and possibly null actions to ActionEndInfo, serialized in that order after the
 * inherited fields.
 */
namespace Common;

public class SpecialWeaponActionEndInfo : ActionEndInfo
{
    public List<int> IdList;
    public List<ActionEntity?> ActionList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref IdList, Codecs.Int32);
        w.List(ref ActionList, Codecs.Record);
    }
}
