using System.Net;
using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Keeps feedback and reports. They pass no word list: a report must be able to quote what was said.</summary>
internal sealed class ReportRoutes(Backend backend) : IArea
{
    const int DetailLength = 300;
    const int MostScreenshots = 9;

    enum Subject { Post = 1, Comment, User }

    public void Map(RouteTable routes)
    {
        routes.Command("/user/feedback", KeepFeedback);
        routes.Command("/report/", KeepReport);
    }

    void KeepFeedback(Call call) => backend.Db.Write(sql =>
    {
        var description = Description(call);
        Refusal.Unless(description != "", "empty");
        Refusal.Unless(long.TryParse(call.Text("occurredTime"), out var occurred));
        sql.Run("""
            INSERT INTO feedback (account, description, occurred, contact, label, screenshots, device, at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)
            """, call.Me, description, occurred, Detail(call.Text("contact")), Detail(call.Text("label")),
            Screenshots(sql, call), Detail(call.Text("deviceInfo")), backend.Now);
    });

    // The reporter is the token's account, whatever the form says.
    void KeepReport(Call call) => backend.Db.Write(sql =>
    {
        var (subject, source) = (call.Choice<Subject>("type"), call.Id("sourceId"));
        var accused = backend.Profiles.Read(sql, call.Id("accusedId"), call.Asker).Id;
        var label = Detail(WebUtility.UrlDecode(call.Text("label")));
        sql.Run("""
            INSERT INTO report (account, type, source, accused, description, label, screenshots, at)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)
            """, call.Me, (int)subject, source, accused, Description(call), label, Screenshots(sql, call), backend.Now);
    });

    static string Description(Call call) => UserText.Clean(call.Text("description"), UserText.ReportLength);

    static string Detail(string text) => UserText.Clean(text, DetailLength);

    string Screenshots(Sql sql, Call call)
    {
        var addresses = call.Items("screenshotList");
        Refusal.Unless(addresses.Length <= MostScreenshots, "full");
        return string.Join(',', addresses.Select(one => backend.Objects.PictureOf(sql, call.Me, one, present: "")));
    }
}
