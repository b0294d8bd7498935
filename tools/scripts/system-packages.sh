# Sourced by ./lumo and ./test: finds the system libraries that are missing, and installs them where that is allowed.

# ensure_system_packages [window]: "window" adds what only a visible window needs.
# Answers 1 when the graphics driver is still missing; without the rest the program runs and lacks one feature.
ensure_system_packages() {
  [[ $(uname -s) == Linux ]] || return 0
  local missing
  missing=$(missing_packages "$@")
  [[ -n $missing ]] || return 0

  install_packages $(cut -d' ' -f1 <<<"$missing") && missing=$(missing_packages "$@")
  [[ -n $missing ]] || return 0

  echo "These system packages are missing (Debian names):" >&2
  while read -r package purpose; do printf '  %-24s %s\n' "$package" "$purpose" >&2; done <<<"$missing"
  echo "Install them with: sudo apt-get install" $(cut -d' ' -f1 <<<"$missing") >&2
  ! grep -q ' graphics$' <<<"$missing"
}

# One line for each missing package: its name, then what it is for.
missing_packages() {
  local libraries
  libraries=$(PATH=$PATH:/sbin:/usr/sbin ldconfig -p 2>/dev/null)
  library() { [[ -z $libraries || $libraries == *"$1"* ]] || echo "$2 $3"; }

  library libEGL.so.1 libegl1 graphics
  library libGLESv2.so.2 libgles2 graphics
  if [[ $libraries != *libEGL_nvidia* ]]; then
    library libEGL_mesa.so.0 libegl-mesa0 graphics
    [[ $libraries == *libgallium* ]] || compgen -G '/usr/lib*/dri/*_dri.so' >/dev/null ||
      compgen -G '/usr/lib/*/dri/*_dri.so' >/dev/null || echo "libgl1-mesa-dri graphics"
  fi
  if [[ ${1:-} == window ]]; then
    library libGL.so.1 libgl1 "the window"
    library libX11.so.6 libx11-6 "the window"
    library libXext.so.6 libxext6 "the window"
    library libXcursor.so.1 libxcursor1 "the mouse pointer"
    library libXi.so.6 libxi6 "touch screens"
    library libXrandr.so.2 libxrandr2 "the size of the display"
    library libXfixes.so.3 libxfixes3 "the clipboard"
    command -v notify-send >/dev/null || echo "libnotify-bin desktop messages"
  fi
  command -v ffmpeg >/dev/null || echo "ffmpeg video, music and recording"
  [[ -n $(find /usr/share/fonts /usr/local/share/fonts ~/.local/share/fonts -iname '*ColorEmoji*' -print -quit 2>/dev/null) ]] ||
    echo "fonts-noto-color-emoji emoji"
}

# Never asks for a password.
install_packages() {
  command -v apt-get >/dev/null || return 1
  local apt=(env DEBIAN_FRONTEND=noninteractive apt-get -qq -o DPkg::Lock::Timeout=120 -o Acquire::Retries=3)
  if ((EUID != 0)); then
    sudo -n true 2>/dev/null || return 1
    apt=(sudo -n "${apt[@]}")
  fi
  echo "Installing $*" >&2
  "${apt[@]}" update >&2
  "${apt[@]}" install -y --no-install-recommends "$@" >/dev/null
}

require_dotnet() {
  export DOTNET_NOLOGO=1 DOTNET_CLI_TELEMETRY_OPTOUT=1
  command -v dotnet >/dev/null && return
  echo "The .NET 10 SDK is needed: https://dotnet.microsoft.com/download" >&2
  return 1
}
