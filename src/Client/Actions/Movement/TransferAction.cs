using Common;

namespace Client;

/// <summary>
/// Teleports the object. If running actions depend on its position, they continue from the new one; otherwise the object simply appears
/// there.
/// </summary>
public class TransferAction : BaseAction
{
    protected override void StartImpl()
    {
        var transfer = (TransferActionEntity)myEntity;
        var moving = myActionAgent.GetActions<IPositionAction>();
        foreach (var action in moving)
        {
            var continued = transfer.ActionList.Find(entity => entity?.Cookie == ((BaseAction)action).myCookie);
            if (continued != null) action.UpdatePos(transfer.Pos, continued);
        }
        if (moving.Count > 0) return;
        Show();
        myObject.SetPosition(transfer.Pos);
        Show();

        void Show() => TriggerManager.Play(TriggerManager.Instance?.myTransferTrigger, myObject.Obj);
    }
}
