using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(NameOrderer)), TestClassOrderer(typeof(NameOrderer))]
[assembly: TestMethodOrderer(typeof(NameOrderer)), TestCaseOrderer(typeof(NameOrderer))]

/// <summary>
/// Runs all tests in the same order everywhere. The runner's own order depends on the folder of the checkout, and so would the state
/// that one test leaves behind for the next.
/// </summary>
sealed class NameOrderer : ITestCollectionOrderer, ITestClassOrderer, ITestMethodOrderer, ITestCaseOrderer
{
    public IReadOnlyCollection<T> OrderTestCollections<T>(IReadOnlyCollection<T> all) where T : ITestCollection =>
        Order(all, collection => collection.TestCollectionDisplayName);

    public IReadOnlyCollection<T?> OrderTestClasses<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestClass =>
        Order(all, type => type?.TestClassName);

    public IReadOnlyCollection<T?> OrderTestMethods<T>(IReadOnlyCollection<T?> all) where T : notnull, ITestMethod =>
        Order(all, method => method?.MethodName);

    public IReadOnlyCollection<T> OrderTestCases<T>(IReadOnlyCollection<T> all) where T : notnull, ITestCase =>
        Order(all, test => test.TestCaseDisplayName);

    static T[] Order<T>(IEnumerable<T> all, Func<T, string?> getName) => [.. all.OrderBy(getName, StringComparer.Ordinal)];
}
