namespace Lumo.App;

public class UserChooseQuestionTypePanel : ReasonPanel
{
    protected override void Choose(string reason) => Panels.PushPanel(ScreenName.UserFeedbackPanel, reason);
}
