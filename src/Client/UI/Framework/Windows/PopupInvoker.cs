using System.Reflection;

namespace Client;

/// <summary>Opens windows for those who know no more than a name: tiles, buttons, tools.</summary>
static class PopupInvoker
{
    /// <summary>Calls the window's own static Popup, which fills it. A window whose class has none opens as it is.</summary>
    public static void Open(string window)
    {
        if (Find(window) is not { } own)
        {
            WindowManager.Instance.Popup(window);
            return;
        }
        object[] defaults = [.. own.GetParameters().Select(static _ => Type.Missing)];
        own.Invoke(null, BindingFlags.OptionalParamBinding | BindingFlags.DoNotWrapExceptions, null, defaults, null);
    }

    /// <returns>What a window must be told when it opens; "" for most.</returns>
    public static string GetRequiredArguments(string window) =>
        Find(window) is { } own ? string.Join(", ", GetRequiredParameters(own).Select(static need => need.Name)) : "";

    /// <summary>Of several the one that needs least.</summary>
    static MethodInfo? Find(string window)
    {
        var type = typeof(PopupInvoker).Assembly.GetType($"{nameof(Client)}.{window}");
        var popups = type?.GetMember("Popup", MemberTypes.Method, BindingFlags.Public | BindingFlags.Static).Cast<MethodInfo>();
        return popups?.MinBy(static popup => GetRequiredParameters(popup).Count());
    }

    static IEnumerable<ParameterInfo> GetRequiredParameters(MethodInfo popup) => popup.GetParameters().Where(static need => !need.IsOptional);
}
