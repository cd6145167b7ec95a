/*
 * Extends the end info of an action with ids and possibly null actions, passed in that order after
 * the inherited fields.
 */
namespace Common;

public class SpecialWeaponActionEndInfo : ActionEndInfo
{
    public List<int> IdList;
    public List<ActionEntity?> ActionList;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.List(ref IdList, As.Int32);
        w.List(ref ActionList, As.Record);
    }
}
