/*
 * Shows a product's translated name and price, and passes its id to the subscribers of OnPurchase
 * on a click.
 */
using Engine;

namespace Client;

public sealed class IAPStoreItem : Component
{
    public Button myBtn;
    public Text myName, myPriceText;

    string myProductIdentifier = "";

    /// <summary>Raised with the id of the product when the player clicks it.</summary>
    public event Action<string>? OnPurchase;

    public void Init(string product, int quantity)
    {
        myProductIdentifier = product;
        myName.Content = LanguageManager.Instance.FormatText(product + "_name", quantity);
        myPriceText.Content = LanguageManager.Instance.GetText(product + "_price");
    }

    /// <summary>
    /// The id is read at the click, not here, so Init can run later or again with another product.
    /// </summary>
    protected override void WhenCreated() => myBtn.Clicked += () => OnPurchase?.Invoke(myProductIdentifier);
}
