using Lumo.App.Data;

namespace Lumo.App.Panel;

public partial class MainPanelFeedPanel
{
    /// <summary>A post in a <see cref="UI.FollowingScrollerController"/>, with the heights of its row.</summary>
    public class FollowingData
    {
        public long id, userId;
        public string avatar = "", name = "";
        public string word = "";

        /// <summary>1 a picture, 2 a film.</summary>
        public int type;

        /// <summary>The address of the picture or film.</summary>
        public string stream = "";

        /// <summary>The cover of a film.</summary>
        public string thumbnail = "";

        public int starCount, commentCount;

        /// <summary>1 when the user likes it.</summary>
        public int isStar;

        /// <summary>As the server sends the author.</summary>
        public UserDataForUpdate? user;

        /// <summary>0 no text, 1 one line, 2 two lines, 3 more, of which two show at first.</summary>
        public int wordType = 1;

        /// <summary>The height of the row, and that with the whole text.</summary>
        public float cellSize, stretchCellSize;

        /// <summary>The whole text shows.</summary>
        public bool isStretch;

        /// <summary>Stands in the list when there is nothing else.</summary>
        public bool isNoPeople;
    }
}
