namespace Lumo.App.Panel;

// The set-up calls of dialogs that live with their features. The manager knows them only by template name and by these.

public interface ISuitNameDialog
{
    void Init(string title, string placeholderValue, string content, string[] buttonTexts, int defaultButton);
}

public interface IShareDialog
{
    void InitDialog(int showFlag, string title);
}

public interface IPermissionDialog
{
    void InitDialog(int status);
}

public interface IDepositDialog<in TData>
{
    void InitDialog(TData data, DialogCallback? dialogCallback);
}

public interface ISuitItemDialog<in TData>
{
    void InitSuititemDialog(TData data);
}

public interface IItemDialog
{
    void Init(string title, string numberContent, string content, Texture? texture2D);
}

/// <summary>Destroys itself at the end of its closing animation.</summary>
public interface IMapLoadingDialog
{
    /// <summary>Ends when nothing below it is seen any more.</summary>
    Task Covers { get; }

    void Init(object? mapData, Action? callback);

    void Close(bool success);
}

public interface IPortalPopup
{
    void InitDialog(object mapInfo, ulong elementID);

    void Close();
}
