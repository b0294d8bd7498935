using Lumo.App.Data;

namespace Lumo.App;

/// <summary>The row above the posts, with all that is known of the person.</summary>
public record PostTopFeedData(UserDataSingleInstanced userDataSingleInstanced);

/// <summary>In place of posts when there are none.</summary>
public record PostEmptyData;

/// <summary>In place of posts when one has blocked the other.</summary>
public record PostBlockData;
