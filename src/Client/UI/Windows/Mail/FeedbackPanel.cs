using Engine;

namespace Client;

/// <summary>A form for feedback to the developers, with checkboxes for reasons and a text field.</summary>
public sealed class FeedbackPanel : Component
{
    public Button mySubmit;
    public InputField myInputText;

    /// <summary>Shows the length of the text and its maximum.</summary>
    public Text myLimit;
    public List<Toggle> myOptionToggle;

    /// <summary>The text that a player hasn't sent yet. It is kept because the window is destroyed when a match ends.</summary>
    static ((int PlayerId, ServerConfig Server) Owner, string Text) unsent = (default, "");

    /// <summary>The ticked reasons, one bit each.</summary>
    int myOption;

    public void OptionChanged(int option, bool on) => myOption = on ? myOption | 1 << option : myOption & ~(1 << option);

    protected override void WhenCreated()
    {
        mySubmit.Clicked += Submit;
        if (unsent.Owner == MeManager.Instance.Account) myInputText.Text = unsent.Text;
        myInputText.Changed += text =>
        {
            unsent = (MeManager.Instance.Account, text);
            ShowLimit(text);
        };
        ShowLimit(myInputText.Text);
    }

    void ShowLimit(string text) => myLimit.Content = $"{text.Length}/{myInputText.Limit}";

    void Submit()
    {
        if (myOption == 0 && myInputText.Text == "")
        {
            MessageDialog.PopupTranslated("msg_null_feedback");
            return;
        }
        OperPlayerFeedback.DoOperation(myOption, myInputText.Text, (_, errCode) =>
        {
            MessageDialog.PopupTranslated(errCode == 0 ? "msg_feedback_success" : "msg_feedback_error");
            if (errCode != 0) return;
            unsent.Text = "";
            if (!this.IsAlive()) return;
            foreach (var toggle in myOptionToggle) toggle.IsOn = false;
            myInputText.Text = "";
        });
        WindowManager.Instance.Close(Obj);
    }
}

/// <summary>A reason that the player can tick.</summary>
public sealed class FeedbackOptionToggle : Component
{
    /// <summary>Index of the bit for this reason, from 0.</summary>
    public int myOption;
    public Toggle myToggle;
    public FeedbackPanel myFeedback;

    protected override void WhenCreated()
    {
        myToggle.IsOn = false;
        myToggle.Changed += on => myFeedback.OptionChanged(myOption, on);
    }
}
