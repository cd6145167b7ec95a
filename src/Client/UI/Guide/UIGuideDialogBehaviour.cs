using System.Collections;
using Engine;

namespace Client;

/// <summary>Step that shows a <see cref="BottomDialog"/>, once no window covers what the dialog is about.</summary>
public sealed class UIGuideDialogBehaviour : UIGuideBehaviour
{
    [Dialog] public int myDialogId;

    protected override void DoImpl() => Run(Say());

    IEnumerator Say()
    {
        yield return Wait.Until(static () => !WindowManager.Instance.HasCoveringWindow());
        var dialog = BottomDialogManager.Instance.Popup(myDialogId);
        if (dialog == null) Close();
        else this.Listen(dialog, nameof(dialog.OnCloseEvent), Close);
    }
}
