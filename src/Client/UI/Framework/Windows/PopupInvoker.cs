using System.Reflection;

namespace Client;

/// <summary>Helper that opens windows by name, for tiles, buttons and tools.</summary>
static class PopupInvoker
{
    /// <summary>
    /// Opens a window by calling the static Popup method of its class, which fills it. Without such a method, the window opens as it is.
    /// </summary>
    public static void Open(string window)
    {
        if (FindPopupMethod(window) is not { } method)
        {
            WindowManager.Instance.Popup(window);
            return;
        }
        object[] defaults = [.. method.GetParameters().Select(static _ => Type.Missing)];
        method.Invoke(null, BindingFlags.OptionalParamBinding | BindingFlags.DoNotWrapExceptions, null, defaults, null);
    }

    /// <summary>Returns the names of the arguments that the window needs when it opens, or "" if it needs none.</summary>
    public static string GetRequiredArguments(string window) =>
        FindPopupMethod(window) is { } method
            ? string.Join(", ", GetRequiredParameters(method).Select(static parameter => parameter.Name))
            : "";

    /// <summary>Returns the Popup method with the fewest required parameters, or null if there is none.</summary>
    static MethodInfo? FindPopupMethod(string window)
    {
        var type = typeof(PopupInvoker).Assembly.GetType($"{nameof(Client)}.{window}");
        var popups = type?.GetMember("Popup", MemberTypes.Method, BindingFlags.Public | BindingFlags.Static).Cast<MethodInfo>();
        return popups?.MinBy(static popup => GetRequiredParameters(popup).Count());
    }

    static IEnumerable<ParameterInfo> GetRequiredParameters(MethodInfo popup) =>
        popup.GetParameters().Where(static parameter => !parameter.IsOptional);
}
