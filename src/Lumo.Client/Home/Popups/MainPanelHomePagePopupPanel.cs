using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>The server's announcements over the home screen. It closes from its last page.</summary>
public class MainPanelHomePagePopupPanel : MainPanelBase
{
    const float OtherDotAlpha = 0.45f;

    public Button exitButton, nextStepButton;
    public RectNode dotGroup;
    public Image dot;
    public HomePagePopupController scroller;

    readonly List<Image> _dots = [];

    public override void OnLoad(object? parent)
    {
        nextStepButton.Clicked.Add(NextStep);
        exitButton.Clicked.Add(() =>
        {
            if (!scroller.isDrag) Destroy(Object);
        });
    }

    public void SetData(List<HomePagePopupData> pages)
    {
        _dots.AddRange(pages.Select(_ => Copy(dot, dotGroup)));
        foreach (var made in _dots) made.Object.Active = true;
        scroller.Init(pages, OnPageChanged);
    }

    /// <summary>The back key does what the button would that is shown.</summary>
    public void GoOn() => (exitButton.Object.Active ? exitButton : nextStepButton).Clicked.Invoke();

    public void NextStep()
    {
        if (!scroller.isDrag) scroller.TurnTo(scroller.startIndex + 1);
    }

    void OnPageChanged(int index)
    {
        var last = index == _dots.Count - 1;
        (exitButton.Object.Active, nextStepButton.Object.Active) = (last, !last);
        for (var i = 0; i < _dots.Count; i++)
            _dots[i].Color = _dots[i].Color with { A = i == index ? 1 : OtherDotAlpha };
    }
}
