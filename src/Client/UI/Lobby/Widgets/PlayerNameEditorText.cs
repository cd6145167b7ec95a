using Common;
using Engine;

namespace Client;

/// <summary>
/// Label with the player's name. If it has an input field, a click lets the player enter another name, which the server may reject.
/// </summary>
public sealed class PlayerNameEditorText : PlayerUIBase
{
    public Text myNameText;
    public InputField? myInputField;

    protected override void WhenCreated()
    {
        if (myInputField == null) return;
        Obj.WhenClicked(Edit);
        myInputField.EditingFinished += HandleEndEdit;
    }

    protected override void HandlePlayerUpdate() => HandleOnNameChanged();
    protected override void SubscribeTo(Player player) => this.Listen(player, nameof(player.OnNameChanged), HandleOnNameChanged);

    void HandleOnNameChanged() => myNameText.Content = DisplayName.Of(MeManager.MainPlayer!.Name);

    void Edit()
    {
        myInputField!.Obj.Active = true;
        myInputField.SetQuietly(MeManager.MainPlayer!.Name);
        myInputField.TakeFocus();
    }

    void HandleEndEdit(string name)
    {
        if (MeManager.MainPlayer is { } player && name != player.Name)
            PlayerNaming.Change(player, name, null, static problem => MessageDialog.Popup(problem));
        myInputField!.Obj.Active = false;
    }
}
