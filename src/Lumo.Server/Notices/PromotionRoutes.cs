/*
 * Answers the lists of banners and pop-ups from the backend's announcements and puts each link
 * into the caller's language. Map registers the two lists and a "popups" action that sets the
 * HomePopups option, which the pop-up list reads at each call.
 */
using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Notices;

/// <summary>Pictures that lead somewhere: the banners, and the pop-ups after the sign-in.</summary>
internal sealed class PromotionRoutes(Backend backend) : IArea
{
    public void Map(RouteTable routes)
    {
        // Finds a topic that does not exist.
        Promotion[] all = [.. backend.Announcements.Banners, .. backend.Announcements.Popups];
        Array.ForEach(all, promotion => TargetOf(promotion, Language.English));

        // The cursor is a banner id and the order is that of the announcements, so ids have to
        // rise along the list. With ids 1, 5, 3 a page that ends at 5 would leave 3 out of the
        // next one.
        routes.Post("/banner/list", call => new ListPage([
            .. backend.Announcements.Banners.Where(banner => banner.Id > call.After()).Take(call.PageSize())
                .Select(banner => new
                {
                    banner.Id,
                    pictureType = 1,
                    picture = backend.Picture($"banner_{banner.Id}.jpg"),
                    banner.GoToType,
                    gotoUrl = TargetOf(banner, call.Language),
                }),
        ]));
        routes.Post("/popup/list", call => new ListPage(backend.Options.HomePopups ? Popups(call.Language) : []));
        routes.Actions["popups"] = value => backend.Options.HomePopups = value != "off";
    }

    object[] Popups(Language language) =>
    [
        .. backend.Announcements.Popups.Select(popup => new
        {
            popup.Id,
            picture = backend.Picture($"popup_{popup.Id}.jpg"),
            popup.GoToType,
            gotoUrl = TargetOf(popup, language),
        }),
    ];

    /// <summary>
    /// A topic's target must be a JSON number that fits an int, or GetInt32 throws; other targets
    /// go out as their text.
    /// </summary>
    string TargetOf(Promotion promotion, Language language) => promotion.LeadsToTopic
        ? backend.FirstFeed.Topic(promotion.Target!.Value.GetInt32())[language]
        : $"{promotion.Target}";
}
