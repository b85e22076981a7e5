@echo off
chcp 65001 >nul
title Lumetra
cd /d "%~dp0"
if not exist package.json (echo Hãy giải nén cả tệp ZIP, rồi mở Lumetra.cmd trong thư mục mới. & pause & exit /b 1)
set "PATH=%PATH%;%ProgramFiles%\nodejs"
node --version >nul 2>nul
if errorlevel 1 winget install --exact --id OpenJS.NodeJS.LTS --source winget --accept-source-agreements --accept-package-agreements
node --version >nul 2>nul
if errorlevel 1 (echo Lumetra cần Node.js. Hãy cài bản LTS từ nodejs.org rồi mở lại Lumetra.cmd. & pause & exit /b 1)
echo Hãy để cửa sổ này mở khi dùng Lumetra.
call npm start
if not "%errorlevel%"=="0" pause
